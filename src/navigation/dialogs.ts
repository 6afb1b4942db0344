// What the app shows above its pages: a toast, a loading indicator, questions and choices.
import { shallowReactive } from 'vue'
import { $t } from '@/locale'
import { shownPage, currentPage, type OpenPage } from './stack'

/** Whether the user sees the page that a wait or dialog belongs to. Without a page, it belongs to all of them. */
const isOfShownPage = ({ page }: { page?: OpenPage }) => !page || page === shownPage()

/** Everything that the app is waiting for, with the page where each wait began. */
const activeWaits = shallowReactive<{ title: string; mask: boolean; page?: OpenPage }[]>([])

export const feedback = shallowReactive({
  toast: null as { title: string; icon: string; mask: boolean } | null,
  /** What the visible page is waiting for. A mask stays until its own wait is over. */
  get loading() {
    const own = activeWaits.filter(isOfShownPage)
    return own.findLast(({ mask }) => mask) ?? own.at(-1) ?? null
  },
})

let toastTimer: ReturnType<typeof setTimeout> | undefined

export function $showToast(title: string, icon: 'none' | 'loading' = 'none', duration = 2000, mask = false) {
  // An error without a message leaves the toast that the user is reading.
  if (!title) return
  clearTimeout(toastTimer)
  feedback.toast = { title, icon, mask }
  toastTimer = setTimeout(hideToast, duration)
}

/** For uncaught errors. If code couldn't be loaded, the phone is offline and nothing is broken. */
export function showUnexpectedError(error: unknown) {
  const isUnloaded = /import.*module|preload/i.test(String(error))
  $showToast(isUnloaded ? $t('network', '网络已断开') : $t('app_abnormal', '应用异常'))
}

export function hideToast() {
  clearTimeout(toastTimer)
  feedback.toast = null
}

/** Shows a loading indicator while the calling page is visible. Returns a function that ends only this wait. */
export function $showLoading(title = '', mask = false, page = shownPage()) {
  const wait = { title, mask, page }
  activeWaits.push(wait)
  return () => {
    const at = activeWaits.indexOf(wait)
    if (at >= 0) activeWaits.splice(at, 1)
  }
}

/** Shows a loading indicator until `work` has settled, and returns its result. */
export function whileLoading<Result>(work: Promise<Result>, title?: string, mask?: boolean) {
  return work.finally($showLoading(title, mask))
}

/** Like `$showLoading`, for code that loads after a tap. Appears only after 400 ms, and never over a call. */
export function showDelayedLoading() {
  let endLoading = () => {}
  const timer = setTimeout(() => (endLoading = $showLoading('', false, currentPage())), 400)
  return () => {
    clearTimeout(timer)
    endLoading()
  }
}

/** Ends all waits of the visible page. */
export function $hideLoading() {
  activeWaits.splice(0, Infinity, ...activeWaits.filter((wait) => !isOfShownPage(wait)))
}

export interface Modal {
  title?: string
  content?: string
  confirmText?: string
  cancelText?: string
  /** False for a message with one button. */
  showCancel?: boolean
  /** The action can't be undone, so the cancel button has the focus. */
  focusCancel?: boolean
  /** A call asks this. Questions of other pages wait until the call is over. */
  isOfCall?: boolean
}

export interface ActionSheet {
  title?: string
  items: readonly string[]
}

/** Asks for one text, such as a reason. */
export interface Prompt<Answer extends { code: number } = { code: number }> {
  title: string
  placeholder?: string
  required?: boolean
  confirmText?: string
  /** The dialog stays open and keeps the text until this returns `code` 0. */
  send: (text: string) => Promise<Answer | undefined>
}

export interface OpenDialog {
  id: number
  /** The page that asks. The dialog shows and closes with it. */
  page?: OpenPage
  modal?: Modal
  sheet?: ActionSheet
  prompt?: Prompt
  /** `choice`: 0 for confirm, a sheet item's index or a prompt's answer; undefined if the user cancels. */
  close(choice?: unknown): void
}

export const dialogs = shallowReactive<OpenDialog[]>([])
/** The dialogs that the user can answer now. */
export const shownDialogs = () => dialogs.filter(isOfShownPage)

let lastId = 0

function openDialog<Choice>(content: Pick<OpenDialog, 'modal' | 'sheet' | 'prompt'>) {
  return new Promise<Choice | undefined>((resolve) => {
    const dialog: OpenDialog = {
      ...content,
      id: ++lastId,
      page: content.modal?.isOfCall ? shownPage() : currentPage(),
      close(choice) {
        const at = dialogs.indexOf(dialog)
        if (at >= 0) dialogs.splice(at, 1)
        resolve(choice as Choice | undefined)
      },
    }
    dialogs.push(dialog)
  })
}

/** Asks a question. Returns whether the user has confirmed it. */
export const showModal = async (modal: Modal) => (await openDialog({ modal })) === 0

/** Offers a choice. Returns the index of the chosen item, or undefined. */
export const showActionSheet = (sheet: ActionSheet) => openDialog<number>({ sheet })

/** Asks for a text and sends it. Returns the successful answer, or undefined if the user has cancelled. */
export const showPrompt = <Answer extends { code: number }>(prompt: Prompt<Answer>) =>
  openDialog<Answer>({ prompt: prompt as unknown as Prompt })
