import { expect, test, vi } from 'vitest'
import { simulatedDoors } from '@/platform/simulatedDoors'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import EnterCardNumbers from './EnterCardNumbers.vue'

test('deletes each card of a pasted list', async () => {
  startServer('1002')
  const deleted = vi.fn()
  simulatedDoors.onCall = (method, _, cards) => void (method === 'deleteCard' && deleted(cards))
  const page = await openAsPage(EnterCardNumbers, {
    type: 1,
    devObj: { deviceId: '701', devSn: '1700000001' },
  })
  await page.get('input').setValue('张三：0012345001 0012345002（李四）、0012345003，A-1001')
  await page.get('form').trigger('submit')
  await vi.waitFor(() => expect(deleted).toHaveBeenCalledWith('0012345001,0012345002,0012345003,A-1001'))
})
