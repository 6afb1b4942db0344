// What the app says over its pages: one toast, one loading indicator, questions and choices.
import { reactive, shallowReactive } from 'vue'

export const feedback = reactive({
  toast: null as { title: string; icon: string; mask: boolean } | null,
  loading: null as { title: string; mask: boolean } | null,
})

let toastTimer: ReturnType<typeof setTimeout> | undefined

export function $showToast(title: string, icon: 'none' | 'loading' = 'none', duration = 2000, mask = false) {
  clearTimeout(toastTimer)
  if (!title) return hideToast()
  feedback.toast = { title, icon, mask }
  toastTimer = setTimeout(hideToast, duration)
}

export function hideToast() {
  clearTimeout(toastTimer)
  feedback.toast = null
}

export function $showLoading(title = '', mask = false) {
  feedback.loading = { title, mask }
}

export function $hideLoading() {
  feedback.loading = null
}

export interface Modal {
  title?: string
  content?: string
  confirmText?: string
  cancelText?: string
  /** False for a message with one button. */
  showCancel?: boolean
}

export interface ActionSheet {
  title?: string
  items: readonly string[]
  cancelText?: string
}

export interface OpenDialog {
  id: number
  modal?: Modal
  sheet?: ActionSheet
  /** Confirm is 0; of a sheet, the chosen item's place. Nothing when the user cancelled. */
  close(choice?: number): void
}

export const dialogs = shallowReactive<OpenDialog[]>([])
let lastId = 0

function openDialog(content: Pick<OpenDialog, 'modal' | 'sheet'>) {
  return new Promise<number | undefined>((resolve) => {
    const dialog: OpenDialog = {
      ...content,
      id: ++lastId,
      close(choice) {
        const at = dialogs.indexOf(dialog)
        if (at >= 0) dialogs.splice(at, 1)
        resolve(choice)
      },
    }
    dialogs.push(dialog)
  })
}

/** Asks, and tells whether the user confirmed. */
export const showModal = async (modal: Modal) => (await openDialog({ modal })) === 0

/** Offers a choice, and gives the place of the chosen item or nothing. */
export const showActionSheet = (sheet: ActionSheet) => openDialog({ sheet })
