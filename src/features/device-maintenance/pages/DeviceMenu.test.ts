import { expect, test, vi } from 'vitest'
import { setLocale } from '@/locale'
import { closePages, openPage } from '@/navigation'
import { feedback, shownDialogs } from '@/navigation/dialogs'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import DeviceMenu from './DeviceMenu.vue'

await setLocale('zh-CN')

test('a late message names the device that restarts, as the user may be at the next one', async () => {
  const server = startServer('1002', { currentCommunity: { id: '201', name: '枫林小区' } })
  const [first, next] = server.state.doors
  const page = await openAsPage(DeviceMenu, { dev: first })
  const tap = (text: string) =>
    vi.waitFor(() =>
      page
        .findAll('[role=tab], .van-cell')
        .find((one) => one.text() === text)!
        .trigger('click'),
    )
  const answer = server.hold('restartDev')
  await tap('远程配置')
  await tap('重启设备')
  await vi.waitFor(() => shownDialogs()[0]!.close(0))
  closePages()
  await openPage('/pages/to-link/to-link', { dev: next })
  answer()
  await vi.waitFor(() => expect(feedback.toast?.title).toContain(`${first!.devSn}\n`))
})
