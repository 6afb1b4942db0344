// Short notes that residents post to their community.
import { $matchPhone, $matchTalkURL } from '@/common/format'
import { joinPhotos, type ChosenPicture } from '@/common/images'
import { currentCommunity } from '@/records'
import { request, load } from '@/request'
import type { Likable } from './comments'

interface Note extends Likable {
  /** Plain text in which "&", "<" and ">" are escaped as in HTML. */
  content: string
  appNoteImageList?: { image?: string }[]
  views?: number
  comments?: number
  createTime: string
  appUserAvatar?: string
  appUserName?: string
  appUserPhone?: string
}

const characters: Record<string, string> = { amp: '&', lt: '<', gt: '>', quot: '"', nbsp: ' ' }
const names: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;' }

export const escapeText = (text: string) => text.replace(/[&<>]/g, (character) => names[character]!)

/** The text as the user typed it. */
export const noteText = ({ content }: Pick<Note, 'content'>) =>
  (content ?? '').replace(/&(amp|lt|gt|quot|nbsp);/g, (_, name: string) => characters[name]!)

/** The text for `RichText`, with links for web addresses and phone numbers, but not for digits within an address. */
export const noteHtml = (note: Pick<Note, 'content'>) =>
  $matchTalkURL(escapeText(noteText(note)))
    .replace(/<a .*?<\/a>|[^<]+/gs, (part) => (part.startsWith('<') ? part : $matchPhone(part)))
    .replaceAll('\n', '<br>\n')

export const photosOf = ({ appNoteImageList }: Note) =>
  (appNoteImageList ?? []).flatMap(({ image }) => image || [])

export const fetchOwnNotes = () => load<Note[]>('/appNote/app/getCurrentAppUserNote')
export const fetchNote = (id: string) => load<Note>('/appNote/app/getById', { id })
export const deleteNote = ({ id }: Note) => request('/appNote/app/delByIds', { ids: id })

export const sendNote = (text: string, photos: readonly ChosenPicture[]) =>
  request(
    '/appNote/app/add',
    {
      communityId: currentCommunity()?.id ?? '',
      content: escapeText(text),
      imagesBase64: joinPhotos(photos, ','),
    },
    { method: 'POST' },
  )
