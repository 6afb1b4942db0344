import type { Pages } from '@/navigation'

const routes = import.meta.glob<Pages>('../features/*/routes.ts', { eager: true, import: 'pages' })

/** The pages of all features. */
export const pages: Pages = Object.assign({}, ...Object.values(routes))
