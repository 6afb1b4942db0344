// The residents of a community: their list, and the record of each with rooms, cards and faces, as staff edit it.
import type { ChosenPicture } from '@/common/images'
import { cardNumbersIn } from '@/common/typedNumbers'
import type { Person } from '@/components/PersonFields.vue'
import { $showToast, currentPage, stack } from '@/navigation'
import { currentCommunity } from '@/records'
import { load, request, type Answer } from '@/request'
import { uniEnvConfigParams } from '@/settings'

const here = () => ({ communityId: currentCommunity()?.id })

export interface Resident {
  id: string
  name: string
  /** 0: male, 1: female, -1: not set. */
  gender: number
  genderName?: string
  phone?: string
  /** Rooms joined with ",". Each is a name, "||" and a code from `identityWords`. */
  roomName?: string
  /** Joined with ",". */
  cardNo?: string
  /** A path on the file server. */
  faceImage?: string
}

export const fetchResidents = (keywordSearch: string, currPage: number) =>
  load<{ list: Resident[]; totalCount: number }>('/persEmpHousehold/app/list', {
    ...here(),
    currPage,
    keywordSearch,
  })
export const fetchFirstResidents = () =>
  load<{ list: Resident[] }>(
    '/persEmpHousehold/app/list',
    { ...here(), currPage: 1, pageSize: 10 },
    { method: 'POST' },
  )

/** The full address of the face photo. Some servers omit the leading slash of the path. */
export const faceAddress = ({ faceImage }: Resident) =>
  faceImage && `${uniEnvConfigParams.fileServer}/${faceImage.replace(/^\//, '')}`

/** The resident's relation to a room, by the server's code. Office parks use the same words. */
export const identityWords = ['住户', '业主', '家属', '租客'] as const
export const identities = identityWords
  .slice(1)
  .map((value, at) => ({ key: String(at + 1), value: value as string }))

/** The resident's rooms, such as "1栋101 [业主]". */
export const roomsWithIdentity = ({ roomName }: Resident) =>
  (roomName ? roomName.split(',') : []).map((entry) => {
    const [room, identityType] = entry.split('||')
    return `${room} [${identityWords[Number(identityType)] ?? ''}]`
  })

/** Hides the middle digits of a mobile number. */
export const maskedPhone = (phone: string) => phone.replace(/(\d{3})\d{4}(\d{4})/, '$1****$2')

export interface ResidentRecord {
  id: string
  name?: string | null
  phone?: string | null
  gender?: number | null
  genderName?: string | null
  certType?: number | null
  certTypeName?: string | null
  certNo?: string | null
  roomList?: (Omit<DraftRoom, 'identityType'> & { identityType: number })[] | null
  persCardList?: { cardNo: string | null }[] | null
  faceImageList?: { id: string | number; faceImage: string }[] | null
  voipAccount?: string | null
  accStartdatetime?: string | null
  accEnddatetime?: string | null
}

export interface DraftRoom {
  /** Empty until staff have chosen a room. */
  id: string
  name: string
  buildingId: string
  buildingName: string
  /** "1": owner, "2": family, "3": tenant. Any other value counts as not chosen yet. */
  identityType: string
}

/** The contents of the form while staff edit a resident. */
export interface Draft extends Person {
  accStartdatetime: string
  accEnddatetime: string
  /** `imageBase64` is empty for photos that are already on the server. */
  photos: ChosenPicture[]
  cards: string[]
  rooms: DraftRoom[]
}

/** Converts a code from the server for a form field. Missing and negative codes mean "not set" and become empty. */
export const code = (value?: number | null) =>
  value === undefined || value === null || value < 0 ? '' : String(value)

export const draftOf = (resident?: ResidentRecord): Draft => ({
  name: resident?.name ?? '',
  phone: resident?.phone ?? '',
  gender: code(resident?.gender),
  certType: code(resident?.certType),
  certNo: resident?.certNo ?? '',
  accStartdatetime: resident?.accStartdatetime ?? '',
  accEnddatetime: resident?.accEnddatetime ?? '',
  photos: (resident?.faceImageList ?? []).map(({ faceImage }) => ({
    imagePath: faceImage,
    imageBase64: '',
  })),
  cards: (resident?.persCardList ?? []).map(({ cardNo }) => String(cardNo ?? '')),
  rooms: (resident?.roomList ?? []).map((room) => ({ ...room, identityType: String(room.identityType) })),
})

/**
 * What the form shows, except for the photos: the server may give them other addresses each time, and the cards and rooms
 * in another order.
 */
export function contentOf(resident: ResidentRecord) {
  const { cards, rooms, ...draft } = draftOf(resident)
  const inOrder = [...cards, ...rooms.map((room) => JSON.stringify(room))].sort()
  return JSON.stringify({ ...draft, photos: undefined, inOrder })
}

/**
 * Reloads the record before the form is saved. If it has changed since the form was opened, this tells the user and
 * returns false: saving would restore a card or room that somebody has removed.
 */
export async function checkUnchanged<Row>(
  before: Row,
  reading: Promise<Answer<Row>>,
  content: (row: Row) => string,
) {
  const { code, data } = await reading
  if (code !== 0) return false
  const isSame = !!data && content(data) === content(before)
  if (!isSame) $showToast('住户信息已更新，请返回后重新编辑')
  return isSame
}

/**
 * How many forms like the current one are open. After a lost answer, staff add the next resident above the last one's
 * form and a list: close those, too, or they send it again.
 */
export const countOpenForms = () => stack.filter(({ path }) => path === currentPage()?.path).length

/** The fields of the request. Empty ones are left out, except those that the user has just cleared. */
export function fieldsOf(draft: Draft, resident?: ResidentRecord) {
  const before = draftOf(resident)
  const texts = (
    ['name', 'phone', 'gender', 'certType', 'certNo', 'accStartdatetime', 'accEnddatetime'] as const
  ).map((name) => [name, draft[name].trim() || (before[name] ? '' : undefined)])
  const rooms = draft.rooms.flatMap(({ id, identityType }, at) => [
    [`sqRoomEmpRelList[${at}].roomId`, id],
    [`sqRoomEmpRelList[${at}].identityType`, identityType],
  ])
  const removed = (resident?.faceImageList ?? [])
    .filter(({ faceImage }) => !draft.photos.some(({ imagePath }) => imagePath === faceImage))
    .map(({ id }) => id)
  const cardNos = cardNumbersIn(draft.cards.join())
  return {
    id: resident?.id,
    ...Object.fromEntries([...texts, ...rooms]),
    cardNos,
    cardNoList: cardNos,
    faceFiles:
      draft.photos
        .map(({ imageBase64 }) => imageBase64)
        .filter(Boolean)
        .join() || undefined,
    removeFaceImageIds: removed.join() || undefined,
    genderName: resident?.genderName ?? undefined,
    certTypeName: resident?.certTypeName ?? undefined,
    voipAccount: resident?.voipAccount ?? undefined,
    faceImage: resident?.faceImageList?.[0]?.faceImage,
  }
}

/** The server's record doesn't contain the resident's id, so this adds it. */
export async function fetchResident(id: string) {
  const answer = await load<ResidentRecord>('/persEmpHousehold/app/getById', { ...here(), id })
  return answer.data ? { ...answer, data: { ...answer.data, id } } : answer
}

export const saveResident = (draft: Draft, resident?: ResidentRecord) =>
  request(
    resident ? '/persEmpHousehold/app/updateById' : '/persEmpHousehold/app/add',
    { ...here(), ...fieldsOf(draft, resident) },
    { method: 'POST' },
  )
export const deleteResident = (id: string) =>
  request('/persEmpHousehold/app/delByIds', { ...here(), ids: id })
