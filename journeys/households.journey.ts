import { expect, test } from 'vitest'
import { openLink, usePhones } from './phone'

const { openAppAs } = usePhones()

test('a tenant applies for a room and has it once the landlord approves', async () => {
  const tenant = await openAppAs('newcomer', '/sub-package1/pages/authentication/choose-room')
  await tenant.getByText('深圳市').waitFor()
  await tenant.getByText('请选择小区').tap()
  await tenant.getByText('安居公寓').tap()
  await tenant.getByText('此功能需要完成身份核验').waitFor()
  await tenant.getByRole('button', { name: '取消' }).tap()
  await tenant.getByText('出租屋房间快速查找').tap()
  await tenant.getByRole('textbox').fill('13800000001')
  await tenant.getByRole('button', { name: '搜索' }).tap()

  // Only users with a verified identity may join this community.
  await tenant.getByText('安居公寓/南楼').tap()
  await tenant.getByRole('button', { name: '立即前往' }).tap()
  await tenant.getByPlaceholder('请输入真实姓名').fill('周婷')
  await tenant.getByPlaceholder('请输入身份证号码').fill('440300199503030021')
  await tenant.getByRole('checkbox').tap()
  await tenant.getByRole('button', { name: '提交' }).tap()
  await tenant.getByText('身份核验成功').waitFor()

  await tenant.getByRole('region', { name: '快速查询' }).getByText('安居公寓/南楼').tap()
  await tenant.getByRole('combobox', { name: '房间' }).selectOption('302')
  await tenant.getByRole('button', { name: '身份认证' }).tap()
  expect(await tenant.getByPlaceholder('请输入姓名').inputValue()).toBe('周婷')
  await tenant.getByRole('button', { name: '提交' }).tap()
  await tenant.getByText('请选择到期时间').waitFor()
  await tenant.getByLabel('到期时间').tap()
  await tenant.getByRole('button', { name: '确认' }).tap()
  await tenant.getByRole('checkbox').tap()
  await tenant.getByRole('button', { name: '提交' }).tap()
  await tenant.getByText('提交成功').waitFor()

  const landlord = await openAppAs(
    'resident',
    '/sub-package1/pages/house-list/application-records?type=1&communityId=203',
  )
  const application = landlord.getByRole('article').filter({ hasText: '周婷' })
  await application.getByRole('button', { name: '审核' }).tap()
  await landlord.getByRole('button', { name: '审核通过' }).tap()
  await landlord.getByText('审核状态变更成功').waitFor()
  await application.getByText('审核通过').waitFor()

  await openLink(tenant, '/sub-package1/pages/house-list/my-house-list')
  await tenant.getByRole('region', { name: '我的房屋' }).getByText('安居公寓/南楼', { exact: true }).tap()
  await tenant.getByText('安居公寓/南楼/302').last().waitFor()
})

test('the owner removes a member through the server if the door lock is out of reach', async () => {
  const page = await openAppAs(
    'resident',
    '/sub-package1/pages/house-list/house-list?type=0&BuildingId=404&communityId=203',
  )
  const room = page.getByRole('article').filter({ hasText: '南楼/301' })
  await room.getByRole('button', { name: '房屋成员' }).tap()
  await page.getByRole('button', { name: '吴建国' }).tap()

  const remove = async () => {
    await page
      .getByRole('region', { name: '住户信息' })
      .getByRole('button', { name: '删除', exact: true })
      .tap()
    await page.getByRole('button', { name: '确认' }).tap()
    await page.getByText('指纹删除失败，是否使用远程删除？').waitFor()
  }
  await page.evaluate(() => {
    const { near } = (globalThis as unknown as { simulatedDoors: { near: Record<string, number> } })
      .simulatedDoors
    delete near['1900000001']
  })
  await remove()
  await page.getByRole('button', { name: '取消' }).tap()
  await remove()
  await page.getByRole('button', { name: '确认' }).tap()
  await page.getByText('删除成功').waitFor()
  await page.getByRole('button', { name: '吴建国' }).waitFor({ state: 'detached' })
  await page.getByRole('button', { name: '林芳' }).waitFor()
})
