import { expect, test } from 'vitest'
import { startServer } from '@/test/server'
import { bindCard } from './physicalCards'

test('a card counts as bound if only the server’s answer was lost', async () => {
  startServer('1001').lose('/payCard/app/bind')
  expect((await bindCard('8800000009')).code).toBe(0)
})
