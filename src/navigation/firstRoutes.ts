/** How a page's window looks and behaves. */
export interface Route {
  /** The title until the page sets its own. */
  title?: string
  /** Names that title in every language. */
  titleKey?: string
  pullDownRefresh?: true
  titleBar?: 'hidden' | 'noBack'
  titleSize?: number
  titleBackground?: string
  /** The page where the user chooses what this one goes on with: a link to this one begins there. */
  stepOf?: string
  /** Going back here leaves the app. */
  isQuit?: true
  /** Somebody calls: the page opens above everything, also above another call. */
  isCall?: true
}

/** Those that the app can start with. The others are loaded when the user first goes on from there. */
export const firstRoutes = {
  '/pages/main/main': { pullDownRefresh: true, titleBar: 'hidden', isQuit: true },
  '/sub-package/pages/login/login': { title: '登录', titleBar: 'noBack', titleSize: 18 },
} satisfies Record<string, Route>
