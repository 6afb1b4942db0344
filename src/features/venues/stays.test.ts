import { expect, test, vi } from 'vitest'
import { fetchStay } from './stays'

test('a stay for which the server gives only days lasts until the end of the last one', async () => {
  const persEmp = { accStartdatetime: '2026-01-02', accEnddatetime: '2098-12-31' }
  vi.stubGlobal('fetch', async () => Response.json({ code: 0, data: { persEmp } }))
  const { data } = await fetchStay('1', '13800000001', { needsLock: false })
  expect(data.persEmp).toEqual({
    accStartdatetime: '2026-01-02 00:00:00',
    accEnddatetime: '2098-12-31 23:59:59',
  })
})
