export {
  $hideLoading,
  $showLoading,
  $showToast,
  hideToast,
  showActionSheet,
  showModal,
  type ActionSheet,
  type Modal,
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
  useIsOnTop,
  usePageTitle,
  useQuery,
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
