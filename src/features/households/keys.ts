// A member's cards and fingerprints. The server must list a key for as long as the lock may accept it. Otherwise nobody
// would delete the key when the member moves out.
import { $sdkUtil } from '@/common/sdkUtil'
import { $t } from '@/locale'
import { showModal, whileLoading } from '@/navigation'
import { bluetoothPlugin, type Device } from '@/platform/makerPlugins'
import { wait } from '@/platform/wait'
import { request, load, recoverIfLost, type Answer } from '@/request'
import { fetchDetails, type Fingerprint, type Member, type MemberDetails } from './members'
import type { OwnRoom } from './rooms'

export type Lock = Device

/** The lock of a room. If `code` is 0 and `lock` is missing, the room has none. */
export async function fetchLock(room: Pick<OwnRoom, 'id' | 'appEkey'>): Promise<Answer<{ lock?: Lock }>> {
  if (room.appEkey) return { code: 0, msg: '', data: { lock: room as Lock } }
  const path = '/devDevice/app/getByRoomId'
  const answer = await load<Lock | null>(path, { roomId: room.id })
  return { ...answer, data: { lock: answer.data ?? undefined } }
}

export interface KeysInLock {
  fingerprints: string[]
  /** Separated by commas. */
  cards: string
}

const numbersOf = (fingerprints: Fingerprint[]) =>
  [...fingerprints.map(({ id }) => id), ...fingerprints.map(({ fanxuFingerId }) => fanxuFingerId)]
    .filter((number) => number !== undefined && number !== null)
    .map(String)

/** The keys to delete from the lock before a member is removed, or `undefined` if there are none. */
export function keysInLock(details: MemberDetails): KeysInLock | undefined {
  const { isBindDoorLock, persBioFingerprintList: fingerprints, cardNos } = details
  if (!isBindDoorLock || !(fingerprints?.length || cardNos)) return
  return { fingerprints: numbersOf(fingerprints ?? []), cards: cardNos ?? '' }
}

// The lock needs a moment before it responds to the phone.
const pause = () => wait(2000)

/**
 * Deletes cards from the lock. Returns whether that has worked; the caller must tell the user if not. Unlike
 * `$sdkUtil.deleteCard`, this shows no error, and fails if the lock has no such card: the caller then offers to leave
 * the deletion to the server.
 */
export async function forgetCards(lock: Lock | undefined, cards: string) {
  if (!lock) return false
  const forgetting = pause().then(() => bluetoothPlugin.ask('deleteCard', [lock, cards]))
  const answer = await whileLoading(forgetting)
  return answer?.errorCode === 0
}

/** Deletes fingerprints from the lock, in the same way as `forgetCards`. */
export async function forgetFingerprints(lock: Lock, fingerprints: readonly string[]) {
  const answer = await whileLoading(pause().then(() => $sdkUtil.deleteFingerprints(lock, fingerprints)))
  return answer?.errorCode === 0
}

/** Deletes a card on the server. If `isGone` is false, the server also deletes it from the lock. */
export const removeCard = ({ communityId }: Member, cardNo: string, isGone: boolean) =>
  request('/persCard/app/blDeleteByCardNo', { communityId, cardNo, result: isGone ? 1 : 0 })
export const removeFingerprint = ({ id }: Fingerprint, isGone: boolean) =>
  request('/persBioFingerprint/app/blDeleteById', { id: String(id), result: isGone ? 1 : 0 })
export const fingerprintNumbers = (fingerprint: Fingerprint) => numbersOf([fingerprint])

/** `isShowLoad` is only sent to the server: the loading indicator always shows. */
export function addCard(member: Member, cardNo: string, type: number, isShowLoad?: boolean) {
  const { empId, roomId } = member
  return recoverIfLost(request('/persCard/app/add', { empId, roomId, cardNo, type, isShowLoad }), () =>
    isKeySaved(member, ({ cardNos }) => cardNo.split(',').every((one) => cardNos?.split(',').includes(one))),
  )
}

// Whether the server has saved a key although its answer got lost.
async function isKeySaved({ id }: Member, hasKey: (details: MemberDetails) => unknown) {
  const { code, data } = await fetchDetails(id)
  return code === 0 && Boolean(hasKey(data))
}

/**
 * Asks whether this is the right card, because someone else may have held theirs to the reader first. Only shows the
 * last four digits, so that nobody can copy the card.
 */
export const askForCard = (cardNo: string) =>
  showModal({
    title: $t('hint', '提示'),
    content: `${$t('cardNo', '卡号')}：${cardNo.replace(/\w+(?=\w{4})/g, '***')}\n${$t('card_modal_content', '是否确定给该用户开卡？')}`,
  })

/**
 * Gives the member the next card that is held to the lock. Returns `undefined` if `isRightCard` refuses the card, or if
 * the user has already seen why it failed.
 */
export async function issueCard(
  lock: Lock,
  member: MemberDetails,
  isRightCard: (cardNo: string) => boolean | Promise<boolean> = () => true,
) {
  const read = await $sdkUtil.getSwipeAddCardno(lock)
  if (!read) return
  const { cardNo, cardType } = read.data
  if (!(await isRightCard(cardNo))) return
  const { empId } = member
  const permission = await request('/persCard/app/checkEmpIsMadeCard', { empId, cardNo, cardType })
  if (permission.code !== 0) return
  const answer = await addCard(member, cardNo, Math.trunc(Number(cardType)), false)
  const numbers = cardNo.split(',')
  if (answer.code !== 0 || (await $sdkUtil.writeCard(lock, numbers, true))) return answer
  // Delete the card from the server again. Keep one that the member already had, since it may open other doors.
  const oldCards = member.cardNos?.split(',') ?? []
  for (const number of numbers) if (!oldCards.includes(number)) await removeCard(member, number, false)
}

/**
 * Saves a fingerprint on the server, and has the lock scan the finger. If the user is no longer `isHere` by then, the
 * fingerprint is deleted again, because the lock might scan someone else's.
 */
export async function enrolFinger(lock: Lock, member: Member, isHere = () => true) {
  const { empId, communityId, roomId } = member
  const registration = await request<{ id: string | number }>('/persBioFingerprint/app/preRegistration', {
    empId,
    communityId,
    roomId,
  })
  if (registration.code !== 0) return
  const id = String(registration.data.id)
  const answer = await recoverIfLost(request('/persBioFingerprint/app/register', { id }), () =>
    isKeySaved(member, ({ persBioFingerprintList }) =>
      persBioFingerprintList?.some((finger) => String(finger.id) === id),
    ),
  )
  if (answer.code !== 0 || (isHere() && (await $sdkUtil.deviceRegistFingerprint(lock, { id })))) return answer
  await removeFingerprint({ id }, false)
}

/** The card that a reader of the community has read last. */
export interface SwipedCard {
  eventType: number
  /** May be in quotation marks. */
  cardNo: string
  type: number
}
export const awaitCard = (devSn: string) => request('/persCard/app/enterOpenCardMode', { devSn })
export const fetchSwipedCard = (devSn: string) =>
  load<SwipedCard | null>('/persCard/app/getOpenCardObject', { devSn }, { hasCallback: true })
