// Activities that residents organise.
import dayjs from 'dayjs'
import { $t } from '@/locale'
import { currentCommunity } from '@/records'
import { request, load } from '@/request'

export interface Activity {
  id: string
  name: string
  /** HTML. */
  content: string
  address: string
  /** The time at which the activity takes place. */
  releaseTime: string
  comments?: number
  views?: number
}

export interface Participant {
  name: string
  phone: string
  appUserNickname?: string
  appUserAvatar?: string
}

const weekdays = [
  ['sunday', '星期日'],
  ['monday', '星期一'],
  ['tuesday', '星期二'],
  ['wednesday', '星期三'],
  ['thursday', '星期四'],
  ['friday', '星期五'],
  ['saturday', '星期六'],
] as const

/** Month, day and weekday, such as "3/7 星期五". */
export function startDayText({ releaseTime }: Pick<Activity, 'releaseTime'>) {
  const day = dayjs(releaseTime || null)
  if (!day.isValid()) return ''
  const [key, name] = weekdays[day.day()]!
  return `${day.format('M/D')} ${$t(key, name)}`
}

export const fetchOwnActivities = () => load<Activity[]>('/appActivity/app/getCurrentAppUserActivity')

/** The activities that the user has signed up for. */
export const fetchJoinedActivities = () => load<Activity[]>('/appActivity/app/getActivityByAppUserId')

export const fetchActivity = (id: string) => load<Activity>('/appActivity/app/getById', { id })

export const publishActivity = (activity: Omit<Activity, 'id'>) =>
  request(
    '/appActivity/app/add',
    { ...activity, communityId: currentCommunity()?.id ?? '' },
    { method: 'POST' },
  )

export const fetchParticipants = (appActivityId: string) =>
  load<Participant[]>('/appActivityParticipant/app/getByActivityId', { appActivityId })

export const signUp = (appActivityId: string, name: string, phone: string) =>
  request('/appActivityParticipant/app/add', {
    communityId: currentCommunity()?.id ?? '',
    appActivityId,
    name,
    phone,
  })
