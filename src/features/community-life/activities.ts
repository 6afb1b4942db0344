// Activities that residents organise.
import { momentOf, pattern } from '@/common/format'
import { weekdayOf } from '@/common/weekdays'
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

/** Month, day and weekday, such as "3/7 星期五". */
export const startDayText = ({ releaseTime }: Activity) =>
  releaseTime && `${pattern(new Date(momentOf(releaseTime)), 'M/d')} ${weekdayOf(releaseTime)}`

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
