// An answer that gets lost leaves open whether the server has carried out the request.
import { $t } from '@/locale'
import { $showLoading, refreshCurrentPage, currentPage, type OpenPage } from '@/navigation'
import { wait } from '@/platform/wait'
import { $getAppInfo } from '@/records'
import type { Answer } from './service'

/** Codes of answers that the app itself creates. Not -1, with which some servers refuse. */
export const noAnswer = -10001
export const unreadable = -10000

/** Whether it is unknown if the server has carried out the request. */
export const isAnswerLost = (code: number) => code === noAnswer || code === unreadable

export const isOffline = () => $getAppInfo().networkType === 'none'

export const networkErrorText = () =>
  isOffline() ? $t('network', '网络已断开') : $t('common.timeout', '网络超时')

/** How long to wait for a lost connection to come back, in seconds. */
const longestWait = 20

/**
 * For requests that mustn't be sent twice: if the answer gets lost, `isDone` checks whether the request has arrived.
 * The server's answer itself stays lost.
 */
export async function recoverIfLost<T>(
  sending: Promise<Answer<T>>,
  isDone: () => Promise<boolean>,
): Promise<Answer<T>> {
  // If the phone is offline, the request never left it, so there is nothing to wait for.
  const seconds = isOffline() ? 0 : longestWait
  const answer = await sending
  if (!isAnswerLost(answer.code)) return answer
  const endLoading = $showLoading()
  let hasArrived = await isDone()
  for (let second = 0; !hasArrived && isOffline() && second < seconds; second++) {
    await wait(1000)
    hasArrived = !isOffline() && (await isDone())
  }
  endLoading()
  return hasArrived ? { ...answer, code: 0, msg: '' } : answer
}

const pagesMissingData = new WeakSet<OpenPage>()

/** Call this when an answer to `page` has got lost. */
export const noteMissingData = (page?: OpenPage) => void (page && pagesMissingData.add(page))

/** Call this when the phone is online again. If it stays online, the current page reloads what it has missed. */
export const reloadMissedData = () =>
  void setTimeout(() => {
    const page = currentPage()
    if (page && !isOffline() && pagesMissingData.delete(page)) void refreshCurrentPage()
  }, 1000)
