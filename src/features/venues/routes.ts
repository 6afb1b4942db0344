import type { Pages } from '@/navigation'

export const pages: Pages = {}
