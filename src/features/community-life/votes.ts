// Votes that the property office holds among the residents.
import { currentCommunity } from '@/records'
import { request, load } from '@/request'

export interface VoteRow {
  id: string
  title: string
  /** 1: open, 0: closed. */
  status?: number
  startDate: string
  endDate: string
  votedUserNum: number
  totalUserNum: number
  isVoted: number
}

export interface VoteOption {
  id: string
  optionContent: string
  votedCount: number
  rateValue: string
}

export interface Vote extends VoteRow {
  description?: string
  /** 0: the user can choose only one option. */
  isMultiple: number
  wyVoteOptionList: VoteOption[]
  /** The ids of the options that the user has voted for. */
  wyVoteOptionIdArr?: string[]
}

export const fetchVotes = (currPage: number) =>
  load<{ list: VoteRow[]; totalCount?: number }>('/wyVoteActivity/app/list', {
    descs: 'id',
    pageSize: 10,
    currPage,
    communityId: currentCommunity()?.id,
  })

export const fetchVote = (id?: string) => load<Vote>('/wyVoteActivity/app/getById', { id })

export const sendVote = ({ id }: Vote, chosen: string[]) =>
  request(
    '/wyVoteActivity/app/vote',
    { wyVoteActivityId: id, wyVoteOptionIdArr: chosen.join() },
    { method: 'POST' },
  )
