import { expect, test, vi } from 'vitest'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import { alarms } from '../../../../server/alarms'
import { confirmed } from '../sensorAlarms'
import SensorAlarmDetails from './SensorAlarmDetails.vue'

test('an alarm from an old list shows that a colleague has confirmed it', async () => {
  startServer('1002', { currentCommunity: { id: '201', name: '枫林小区' } })
  const alarm = alarms.ofSensors[0]!
  const info = { ...alarm }
  alarm.status = confirmed!
  const page = await openAsPage(SensorAlarmDetails, { info })
  await vi.waitFor(() => expect(page.text()).toContain('已确认'))
})
