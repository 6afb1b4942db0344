import { beforeEach, expect, test, vi } from 'vitest'
import { readStored, removeStored } from '@/platform/storage'
import { openFirstPage } from '.'

const launch = vi.hoisted(() => ({ address: '' }))
vi.mock('@/platform/app', async (original) => ({
  ...(await original<object>()),
  launchAddress: () => launch.address,
}))
beforeEach(() => removeStored('extraData'))

test.each([
  ['{"siteId":"2A0000FF"}', { siteId: '2A0000FF' }],
  ['"2A0000FF"', undefined],
  ['{', undefined],
])('what another app sends along with a link is kept: %s', async (extraData, kept) => {
  launch.address = `/sub-package/pages/login/login?extraData=${encodeURIComponent(extraData)}`
  await openFirstPage()
  expect(readStored('extraData')).toEqual(kept)
})
