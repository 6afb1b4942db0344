// What the app says over its pages: one toast, one loading indicator, questions and choices.
import { shallowReactive } from 'vue'
import { $t } from '@/locale'

/** All that the app waits for, each at the page where it began. */
const waits = shallowReactive<{ title: string; mask: boolean; page: unknown }[]>([])

export const feedback = shallowReactive({
  toast: null as { title: string; icon: string; mask: boolean } | null,
  /** What the page that shows waits for. A mask stays until its own wait is over. */
  get loading() {
    const shown = findPage(true)
    const own = waits.filter(({ page }) => !page || page === shown)
    return own.findLast(({ mask }) => mask) ?? own.at(-1) ?? null
  },
})

let toastTimer: ReturnType<typeof setTimeout> | undefined

export function $showToast(title: string, icon: 'none' | 'loading' = 'none', duration = 2000, mask = false) {
  // A failure without words leaves what the user is reading.
  if (!title) return
  clearTimeout(toastTimer)
  feedback.toast = { title, icon, mask }
  toastTimer = setTimeout(hideToast, duration)
}

/** For errors that nobody has caught. Code that couldn't be loaded lacks a connection; nothing is broken then. */
export function showError(error: unknown) {
  const isUnloaded = /import.*module|preload/i.test(String(error))
  $showToast(isUnloaded ? $t('network', '网络已断开') : $t('app_abnormal', '应用异常'))
}

export function hideToast() {
  clearTimeout(toastTimer)
  feedback.toast = null
}

/** Says that the app waits, as long as the calling page shows. Gives what ends this waiting, and no other. */
export function $showLoading(title = '', mask = false, page = findPage(true)) {
  const wait = { title, mask, page }
  waits.push(wait)
  return () => {
    const at = waits.indexOf(wait)
    if (at >= 0) waits.splice(at, 1)
  }
}

/** Says so until `work` is over, and gives what that gives. */
export function whileLoading<Result>(work: Promise<Result>, title?: string, mask?: boolean) {
  return work.finally($showLoading(title, mask))
}

/**
 * As `$showLoading`, for code that a tap has asked for: over a slow network it takes seconds, else it shows no sign. No
 * call waits for it.
 */
export function showCodeLoading() {
  let endLoading = () => {}
  const timer = setTimeout(() => (endLoading = $showLoading('', false, findPage())), 400)
  return () => {
    clearTimeout(timer)
    endLoading()
  }
}

/** Nobody waits any longer for what the page that shows is doing. */
export function $hideLoading() {
  const shown = findPage(true)
  waits.splice(0, Infinity, ...waits.filter(({ page }) => page && page !== shown))
}

export interface Modal {
  title?: string
  content?: string
  confirmText?: string
  cancelText?: string
  /** False for a message with one button. */
  showCancel?: boolean
  /** Can't be undone: the keyboard begins on the way back. */
  isFinal?: boolean
  /** Asked from a call, which the others wait for. */
  isOfCall?: boolean
}

export interface ActionSheet {
  title?: string
  items: readonly string[]
  cancelText?: string
}

/** Asks for one text, such as a reason. */
export interface Prompt<Answer extends { code: number } = { code: number }> {
  title: string
  placeholder?: string
  value?: string
  required?: boolean
  /** How many letters it may have. */
  maxlength?: number
  confirmText?: string
  /** The window stays, with the text, until this gives `code` 0. */
  send: (text: string) => Promise<Answer | undefined>
}

export interface OpenDialog {
  id: number
  /** Where it is asked. It shows and ends with that page. */
  page: unknown
  modal?: Modal
  sheet?: ActionSheet
  prompt?: Prompt
  /** Confirm is 0; of a sheet, the chosen item's place; of a prompt, the answer. Nothing when the user cancelled. */
  close(choice?: unknown): void
}

export const dialogs = shallowReactive<OpenDialog[]>([])
let lastId = 0

let findPage: (isOfCall?: boolean) => unknown = () => undefined
/** Says which page asks. */
export const setAskingPage = (find: typeof findPage) => void (findPage = find)

function openDialog<Choice>(content: Pick<OpenDialog, 'modal' | 'sheet' | 'prompt'>) {
  return new Promise<Choice | undefined>((resolve) => {
    const dialog: OpenDialog = {
      ...content,
      id: ++lastId,
      page: findPage(content.modal?.isOfCall),
      close(choice) {
        const at = dialogs.indexOf(dialog)
        if (at >= 0) dialogs.splice(at, 1)
        resolve(choice as Choice | undefined)
      },
    }
    dialogs.push(dialog)
  })
}

/** Asks, and tells whether the user confirmed. */
export const showModal = async (modal: Modal) => (await openDialog({ modal })) === 0

/** Offers a choice, and gives the place of the chosen item or nothing. */
export const showActionSheet = (sheet: ActionSheet) => openDialog<number>({ sheet })

/** Asks for a text and sends it; gives the answer that took it, or nothing when the user gave up. */
export const showPrompt = <Answer extends { code: number }>(prompt: Prompt<Answer>) =>
  openDialog<Answer>({ prompt: prompt as unknown as Prompt })
