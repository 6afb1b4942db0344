// Opens the nearest of the user's doors without a question.
import { $showToast, openPage } from '@/navigation'
import { $getHomeInfo, $getUserInfo, type DoorRole } from '@/records'
import { ask } from '@/request'
import { isOne } from './menus'

/** Doors of rental houses and the like take longer to be heard. */
const slowIndustries = [3, 8]

const devices = async () => (await import('@/common/sdkUtil')).$sdkUtil

let isOpening = false

export async function oneKeyOpen() {
  if (isOpening) return
  isOpening = true
  const scanTime = slowIndustries.includes(Number($getUserInfo()?.industryType)) ? 2500 : 1300
  const door = await devices()
    .then(({ oclickOneKeyOpen }) => oclickOneKeyOpen({ scanTime }, false))
    .finally(() => (isOpening = false))
  if (!door) return
  const res = { title: '快捷开门', msg: '开门成功', code: 0 }
  const { doorName } = door
  if (!(await openPage('/sub-package1/pages/open-door-success/open-door-success', { doorName, res })))
    $showToast(res.msg)
  setTimeout(() => reportAfter(door), 4000)
}

/** What the door has to tell the server, once it is done with opening. */
async function reportAfter(door: DoorRole) {
  const $sdkUtil = await devices()
  if (isOne(door.isSupportGetOpenDoorRecord)) void $sdkUtil.getRecentOpenDoorRecordFromDevice(door)
  if (isOne($getHomeInfo()?.isUploadSimByOpenDoor)) void reportSimCard(door)
}

async function reportSimCard(door: DoorRole) {
  const { appEkey: eKey, deviceModelValue: devType, devSn } = door
  const sim = (await (await devices()).getSimstatus({ ...door, controlWay: 1, eKey, devType }))?.data
  if (!sim) return
  const fields = {
    devSn,
    modelName: sim.model_name,
    simId: sim.model_sn,
    modelStatus: sim.model_status,
    simNumber: sim.iccid,
    baseStationId: sim.lac_idlac,
  }
  const quietly = { isShowLoading: false, hasCallback: true }
  await ask('/devDevice/app/configSimNumber', fields, { method: 'POST', ...quietly })
}
