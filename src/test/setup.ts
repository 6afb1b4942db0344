import { openStore } from '@/platform/storage'

await openStore()
