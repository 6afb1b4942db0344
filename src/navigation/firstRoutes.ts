/** How a page looks and behaves. */
export interface Route {
  /** The title, unless the page sets its own. */
  title?: string
  /** The key of that title in the translations. */
  titleKey?: string
  pullDownRefresh?: true
  titleBar?: 'hidden' | 'noBack'
  titleBackground?: string
  /** The page where the user chooses what this page needs. A link to this page opens that one instead. */
  stepOf?: string
  /** The page needs no account, so it stays open when the user's sign-in has expired. */
  isPublic?: true
  /** Going back from here leaves the app. */
  isQuit?: true
  /** An incoming call: the page opens above all others, even above another call. */
  isCall?: true
}

/** The pages that the app can start with. The other routes are loaded when the user first opens one of them. */
export const firstRoutes = {
  '/pages/main/main': { pullDownRefresh: true, titleBar: 'hidden', isQuit: true },
  '/sub-package/pages/login/login': { title: '登录', titleKey: 'login', titleBar: 'noBack' },
} satisfies Record<string, Route>
