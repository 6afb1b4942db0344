import { nextTick, ref, watch } from 'vue'
import { $t } from '@/locale'
import { $showToast, refreshTopPage, showModal, useIsOnTop, type Modal } from '@/navigation'
import { holdKeyboard } from '@/platform/keyboard'
import { isLost, isOffline, type Answer } from '@/request'
import { useSteps } from './useTakeIn'

export interface Submission<Args extends unknown[], Data> {
  /** In their order: what must hold, and what the user is told when it doesn't. Nothing is sent then. */
  checks?: (...args: Args) => [holds: unknown, message: string][]
  /** The question that the user must say yes to first, perhaps with a title and buttons of its own. */
  asks?: string | Modal | ((...args: Args) => string | Modal)
  /** Asks the server. Giving nothing means that the user changed their mind. */
  send: (...args: Args) => Promise<Answer<Data> | undefined>
  /** When the server has taken it, wherever the user is by then: changes the app's data, or tells a `useResult`. */
  success?: (data: Data, ...args: Args) => unknown
  /** Told then: a text, or one made of the server's own words. '' where the way on tells it. */
  say?: string | ((msg: string) => string)
  /**
   * The way on, to any other page. After a `say`, also for who comes back to this one later; where it gives false, as it
   * couldn't be opened, the user's next try leads there and sends nothing.
   */
  leave?: (data: NoInfer<Data>, ...args: Args) => unknown
  /** Reads anew what the page shows, for those who stay: after a refusal, too, it may hold no longer. */
  reads?: () => unknown
  /** The way on where nobody knows whether the server has taken it. Without one, the page reads anew what holds. */
  lost?: () => unknown
}

const readingTime = 1500

/**
 * The end of a form, and every other action that changes something. It runs once, however often the user taps, and
 * waits for photos that are still being read. `busy` is for its buttons and fields. `submit` hands what it is given to
 * all the functions.
 */
export function useSubmit<Args extends unknown[] = [], Data = unknown>(submission: Submission<Args, Data>) {
  const { checks, asks, send, success, say, leave, reads, lost = reads ?? refreshTopPage } = submission
  const busy = ref(false)
  let isUnderWay = false
  /** A way on that couldn't be opened. */
  let missedWay: (() => unknown) | undefined
  const steps = useSteps()
  const isOnTop = useIsOnTop()

  /** What was sent must not be sent again: who comes back to it, or tries again, is led on. */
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
    // It hasn't left the phone: the form stays, to be sent later.
    if (wasOffline && isOffline() && answer?.code !== 0) return
    if (answer && isLost(answer.code)) {
      if (!isOnTop.value) void refreshTopPage()
      return goOn(lost)
    }
    if (answer?.code !== 0) return void (answer && isOnTop.value && (await reads?.()))
    // Who has stepped back or cancelled meanwhile looks at what was there before.
    if (!isOnTop.value) void refreshTopPage()
    await success?.(answer.data, ...args)
    if (!leave && isOnTop.value) await reads?.()
    const text = typeof say === 'function' ? say(answer.msg) : say
    if (text) $showToast(text)
    if (!leave) return
    const way = () => leave(answer.data, ...args)
    // Nothing has been done, only looked up.
    if (say === undefined) return void (isOnTop.value && (await way()))
    if (text) await new Promise((read) => setTimeout(read, readingTime))
    await goOn(way)
  }

  async function submit(...args: Args) {
    if (isUnderWay) return
    isUnderWay = true
    const returnKeyboard = holdKeyboard()
    try {
      for (let taken = steps(); taken.length; taken = steps()) {
        const ends = await Promise.allSettled(taken.map(({ end }) => end))
        // Nothing has been sent yet: who has closed the form meanwhile has given it up.
        if (taken.some(({ isOpen }) => !isOpen.value)) return $showToast('照片尚未读完，未提交')
        // The user has just read why: what is sent without it would read as a success.
        if (ends.some((end) => end.status === 'fulfilled' && end.value === false)) return
      }
      // Not before: a photo may still have to be cut, inside the form.
      busy.value = true
      await run(args)
    } finally {
      busy.value = isUnderWay = false
      // A button that was locked meanwhile has lost it.
      void nextTick(returnKeyboard)
    }
  }

  return { busy, submit }
}
