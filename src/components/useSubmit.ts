import { nextTick, ref, watch } from 'vue'
import { $t } from '@/locale'
import { $showToast, refreshTopPage, showModal, useIsOnTop, type Modal } from '@/navigation'
import { holdKeyboard } from '@/platform/keyboard'
import { wait } from '@/platform/wait'
import { isLost, isOffline, type Answer } from '@/request'
import { useSteps } from './useTakeIn'

export interface Submission<Args extends unknown[], Data> {
  /** Checked in order before anything is sent. The message of the first one that fails is shown. */
  checks?: (...args: Args) => [holds: unknown, message: string][]
  /** A question that the user must confirm first, as text or with its own title and buttons. */
  asks?: string | Modal | ((...args: Args) => string | Modal)
  /** Sends the request. `undefined` means that the user has cancelled. */
  send: (...args: Args) => Promise<Answer<Data> | undefined>
  /** Runs once the server has accepted, even if the user has left: updates the app's data or calls a `useResult`. */
  success?: (data: Data, ...args: Args) => unknown
  /** The message to show then, or a function of the server's message. Use '' if the next page tells the user. */
  say?: string | ((msg: string) => string)
  /**
   * Opens the next page. If there is a `say` and the user is on another page, this waits until they return. If it
   * returns false, because the page couldn't be opened, the next submit only repeats this step and sends nothing.
   */
  leave?: (data: NoInfer<Data>, ...args: Args) => unknown
  /** Reloads what the page shows if the user stays, also after a refusal, as the data may be out of date. */
  reads?: () => unknown
  /** Runs if no answer arrives, so that nobody knows whether the server has accepted. By default the page reloads. */
  lost?: () => unknown
}

const readingTime = 1500

/**
 * Submits a form, or runs any other action that changes something. It ignores further taps while it runs, and waits for
 * photos that are still being read. `busy` is for the page's buttons and fields. `submit` hands its arguments on.
 */
export function useSubmit<Args extends unknown[] = [], Data = unknown>(submission: Submission<Args, Data>) {
  const { checks, asks, send, success, say, leave, reads, lost = reads ?? refreshTopPage } = submission
  const busy = ref(false)
  let isUnderWay = false
  /** The next page, if it couldn't be opened. */
  let missedWay: (() => unknown) | undefined
  const steps = useSteps()
  const isOnTop = useIsOnTop()

  /** The server has accepted the form, so don't send it again. When the user returns or retries, open the next page. */
  async function goOn(way: () => unknown) {
    if (!isOnTop.value) await new Promise((back) => watch(isOnTop, back, { once: true }))
    missedWay = (await way()) === false ? way : undefined
  }

  async function run(args: Args) {
    if (missedWay) return goOn(missedWay)
    const failed = checks?.(...args).find(([holds]) => !holds)
    if (failed) return $showToast(failed[1])
    const question = typeof asks === 'function' ? asks(...args) : asks
    const modal = typeof question === 'string' ? { content: question } : question
    if (modal?.content && !(await showModal({ title: $t('hint', '提示'), isFinal: true, ...modal }))) return

    const wasOffline = isOffline()
    const answer = await send(...args)
    // The request never left the phone. Keep the form, so that the user can send it later.
    if (wasOffline && isOffline() && answer?.code !== 0) return
    if (answer && isLost(answer.code)) {
      if (!isOnTop.value) void refreshTopPage()
      return goOn(lost)
    }
    if (answer?.code !== 0) return void (answer && isOnTop.value && (await reads?.()))
    // The user has gone back meanwhile, to a page that shows the old data.
    if (!isOnTop.value) void refreshTopPage()
    await success?.(answer.data, ...args)
    if (!leave && isOnTop.value) await reads?.()
    const text = typeof say === 'function' ? say(answer.msg) : say
    if (text) $showToast(text)
    if (!leave) return
    const way = () => leave(answer.data, ...args)
    // Without a `say`, this was only a lookup: don't bother a user who has left.
    if (say === undefined) return void (isOnTop.value && (await way()))
    if (text) await wait(readingTime)
    await goOn(way)
  }

  async function submit(...args: Args) {
    if (isUnderWay) return
    isUnderWay = true
    const returnKeyboard = holdKeyboard()
    try {
      for (let taken = steps(); taken.length; taken = steps()) {
        const ends = await Promise.allSettled(taken.map(({ end }) => end))
        // The user has closed the form before anything was sent, so don't send it.
        if (taken.some(({ isOpen }) => !isOpen.value)) return $showToast('照片尚未读完，未提交')
        // The user has just been told that a photo failed. Sending the form without it would look like a success.
        if (ends.some((end) => end.status === 'fulfilled' && end.value === false)) return
      }
      // Not earlier: `busy` locks the form, and the user may still have to crop a photo in it.
      busy.value = true
      await run(args)
    } finally {
      busy.value = isUnderWay = false
      // Disabling the button has taken the focus from it.
      void nextTick(returnKeyboard)
    }
  }

  return { busy, submit }
}
