export {
  $hideLoading,
  $showLoading,
  $showToast,
  hideToast,
  showActionSheet,
  showModal,
  showPrompt,
  type ActionSheet,
  type Modal,
  type Prompt,
} from './dialogs'
export {
  onBackPress,
  onHide,
  onPageScroll,
  onPullDownRefresh,
  onReachBottom,
  onShow,
  setPageTitle,
  useClosePage,
  useIsByLink,
  useIsOnTop,
  usePageFailure,
  usePageTitle,
  useQuery,
  useTitleBar,
} from './page'
export { readAddress, readRecord, writeAddress, type Query } from './query'
export type { PagePath } from './routes'
export {
  closePages,
  goBack,
  openAddress,
  openPage,
  registerPages,
  replacePage,
  restartAt,
  stack,
  stopPullDownRefresh,
  topPage,
  type OpenMode,
  type Pages,
} from './stack'
