import { beforeEach, expect, test } from 'vitest'
import { store } from '@/platform/storage'
import { startServer } from '@/test/server'
import type { Ask, Reply } from '../../../server/reply'
import { sendReport } from './alarmReport'

const sent: Pick<Ask, 'params' | 'files'>[] = []
const replies: (() => Partial<Reply>)[] = []
beforeEach(() => {
  sent.length = 0
  store('userInfo', { accessToken: 'token' })
  startServer().answer('', (ask) => {
    sent.push(ask)
    return replies.shift()!()
  })
})

const report = {
  id: '1',
  handleOpinions: '误报',
  handleLatitude: '',
  handleLongitude: '',
  handlePosition: '',
} as const
const photo = { name: 'imageFiles', file: new Blob(['photo']), fileName: 'photo.jpg' } as const
const video = { name: 'videoFile', file: new Blob(['video']), fileName: 'video.mp4' } as const
const done = () => ({ code: 0 })

test('every upload contains the whole report and one file', async () => {
  replies.push(done, done)
  expect(await sendReport('cam', report, [photo, video])).toMatchObject({ code: 0 })
  expect(sent.map(({ params }) => [params.handleOpinions, params.handleStatus, params.accessToken])).toEqual([
    ['误报', '3', 'token'],
    ['误报', '3', 'token'],
  ])
  expect(sent.map(({ files }) => Object.keys(files))).toEqual([['imageFiles'], ['videoFile']])
})

test('the message names each file that failed, and a failure doesn’t stop the next upload', async () => {
  const lost = () => {
    throw new TypeError('no connection')
  }
  replies.push(
    () => ({ code: 5, msg: '图片过大' }),
    lost,
    () => ({}),
  )
  expect(await sendReport('cam', report, [photo, video, photo])).toMatchObject({
    code: 1,
    msg: '第1个文件:图片过大,第2个文件:上传失败,第3个文件:服务错误',
  })
})

test('the app doesn’t send the remaining files after another user has signed in', async () => {
  replies.push(() => {
    store('userInfo', { accessToken: 'next' })
    return done()
  }, done)
  expect(await sendReport('cam', report, [photo, video])).toBeUndefined()
  expect(sent).toHaveLength(1)
})
