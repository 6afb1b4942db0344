import { watch } from 'vue'
import { $t } from '@/locale'
import {
  $showToast,
  refreshCurrentPage,
  showModal,
  useIsHere,
  useIsShown,
  whileLoading,
  type Modal,
} from '@/navigation'
import { wait } from '@/platform/wait'
import { isAnswerLost, isOffline, type Answer } from '@/request'
import { useBusy } from './useBusy'

/** The message is shown if the value is falsy, such as an empty field or a failed test. */
export type Check = [isValid: unknown, message: string]

export interface Submission<Args extends unknown[], Data> {
  /** Runs first. If a check fails, its message is shown and nothing is sent. */
  validate?: (...args: Args) => Check[]
  /** A question that the user must confirm first, as text or with its own title and buttons. */
  confirm?: string | Modal | ((...args: Args) => string | Modal)
  /**
   * For what can't be undone on a page that may have been in sight for hours: asks the server for the entry while the
   * user answers `confirm`, so that nobody waits. If it returns a message, because the entry has changed, the user sees
   * that and the reloaded page, and nothing is sent.
   */
  recheck?: (...args: Args) => Promise<string | undefined>
  /** Sends the request. `undefined` means that the user has cancelled. */
  send: (...args: Args) => Promise<Answer<Data> | undefined>
  /** Runs once the server has accepted, even if the user has left: updates the app's data or opens a result page. */
  onSuccess?: (data: Data, ...args: Args) => unknown
  /** Shown in a toast. A function gets the server's message. */
  successMessage?: string | ((msg: string) => string)
  /** Names the entry if the server's message comes late: by then, the user may be looking at the next one or at a call. */
  about?: (...args: Args) => string | null | undefined
  /**
   * Opens the next page. If the user is on another page, this waits until they return. If it returns false, because the
   * page couldn't be opened, the next submit only repeats this step and sends nothing.
   */
  next?: (data: NoInfer<Data>, ...args: Args) => unknown
  /** For lookups, instead of `next`: opens what was found, but only if the user is still on this page. */
  nextIfHere?: (data: NoInfer<Data>, ...args: Args) => unknown
  /** Reloads what the page shows if the user stays, also after a refusal, as the data may be out of date. */
  reload?: () => unknown
  /** Runs if no answer arrives, so that nobody knows whether the server has accepted. By default the page reloads. */
  onNoAnswer?: () => unknown
}

const readingTime = 1500

const isConfirmed = (question: string | Modal) =>
  showModal({
    title: $t('hint', '提示'),
    focusCancel: true,
    ...(typeof question === 'string' ? { content: question } : question),
  })

/**
 * Submits a form, or runs any other action that changes something. Like `useBusy`, it ignores further taps while it
 * runs, and waits for photos that are still being read. `submit` hands its arguments on.
 */
export function useSubmit<Args extends unknown[] = [], Data = unknown>({
  validate,
  confirm,
  recheck,
  send,
  onSuccess,
  successMessage,
  about,
  next,
  nextIfHere,
  reload,
  onNoAnswer = reload ?? refreshCurrentPage,
}: Submission<Args, Data>) {
  const isHere = useIsHere()
  const isShown = useIsShown()
  /** The last step, if its page couldn't be opened. */
  let missedStep: (() => unknown) | undefined

  /** The server has the form, so don't send it again. When the user returns or retries, only take the last step. */
  async function finish(step: () => unknown) {
    if (!isHere.value) await new Promise((back) => watch(isHere, back, { once: true }))
    missedStep = (await step()) === false ? step : undefined
  }

  const reloadIfHere = async () => void (isHere.value && (await reload?.()))

  const { busy, run: submit } = useBusy(async (...args: Args) => {
    if (missedStep) return finish(missedStep)
    const failed = validate?.(...args).find(([isValid]) => !isValid)
    if (failed) return $showToast(failed[1])
    const question = typeof confirm === 'function' ? confirm(...args) : confirm
    const checking = recheck?.(...args)
    if (question && !(await isConfirmed(question))) return
    const change = checking && (await whileLoading(checking))
    if (change) {
      $showToast(change)
      return reloadIfHere()
    }

    const wasOffline = isOffline()
    const answer = await send(...args)
    if (!answer) return
    const { code, msg, data } = answer
    const isAccepted = code === 0
    // The request never left the phone. Keep the form, so that the user can send it later.
    if (!isAccepted && wasOffline && isOffline()) return
    const isSeen = () => isHere.value && isShown.value
    const tell = (text: string) => {
      const name = isSeen() ? '' : about?.(...args)
      $showToast(name ? `${name}\n${text}` : text)
    }
    // Replaces the message of `request`, which doesn't name the entry.
    if (!isAccepted && about && msg && !isSeen()) tell(msg)
    // The server has refused.
    if (!isAccepted && !isAnswerLost(code)) return reloadIfHere()
    // The user has gone back meanwhile, to a page that shows the old data.
    if (!isHere.value) void refreshCurrentPage()
    if (!isAccepted) return finish(onNoAnswer)

    await onSuccess?.(data, ...args)
    if (!next) await reloadIfHere()
    const text = typeof successMessage === 'function' ? successMessage(msg) : successMessage
    if (text) tell(text)
    if (isHere.value) await nextIfHere?.(data, ...args)
    if (!next) return
    if (text) await wait(readingTime)
    await finish(() => next(data, ...args))
  })

  return { busy, submit }
}
