import { expect, test } from 'vitest'
import { usePhones } from './phone'

const { openAppAs } = usePhones()

test('staff approve one application and reject the other, and none is left to review', async () => {
  const page = await openAppAs('staff', '/sub-package/pages/property/main/main')
  await page.getByRole('button', { name: '身份认证 2' }).tap()

  const application = (name: string) => page.getByRole('article').filter({ hasText: name })
  await application('李想').getByRole('button', { name: '通过' }).tap()
  await page.getByText('是否通过').waitFor()
  await page.getByRole('button', { name: '确认' }).tap()
  await page.getByText('审核成功').waitFor()
  await application('李想').waitFor({ state: 'detached' })

  await application('陈晓雨').getByRole('button', { name: '审核驳回' }).tap()
  await page.getByPlaceholder('驳回原因').fill('房号与登记不符')
  await page.getByRole('button', { name: '确认' }).tap()
  await page.getByText('暂无数据').waitFor()
  await page.getByRole('tab', { name: '已审核' }).tap()
  await application('陈晓雨').getByText('房号与登记不符').first().waitFor()

  await page.goBack()
  await page.getByRole('button', { name: '身份认证', exact: true }).waitFor()
})

test('staff add, change and delete a resident with two rooms, a card and a photo', async () => {
  const page = await openAppAs('staff', '/property/pages/resident-manage/resident-list')
  await page.getByRole('button', { name: '添加住户' }).tap()
  const save = page.getByRole('button', { name: '保存' })
  await save.tap()
  await page.getByText('请输入姓名').last().waitFor()
  await page.getByLabel('姓名').fill('孙悦')
  await page.getByLabel('性别').selectOption('女')

  const photo = await page.screenshot({ type: 'jpeg' })
  await page.getByRole('button', { name: '上传照片' }).tap()
  await page.getByRole('button', { name: '选择照片' }).last().tap()
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: '从手机相册选择' }).tap()
  await (await chooser).setFiles({ name: 'face.jpg', mimeType: 'image/jpeg', buffer: photo })
  await page.getByRole('button', { name: '确认' }).tap()
  await page.getByRole('checkbox').tap()
  await page.getByRole('button', { name: '提交' }).tap()
  await page.getByRole('button', { name: '预览 1' }).waitFor()

  await page.getByRole('button', { name: '添加卡号' }).tap()
  await page.getByLabel('卡号1', { exact: true }).fill('0012345678')
  for (const [at, room, identity] of [
    [0, '101', '业主'],
    [1, '102', '租客'],
  ] as const) {
    await page.getByRole('button', { name: '添加房间' }).tap()
    await page.getByText('请选择所属房间').tap()
    await page.getByRole('button', { name: '3栋', exact: true }).tap()
    await page.getByRole('button', { name: room, exact: true }).tap()
    await page.getByLabel('身份类型').nth(at).selectOption(identity)
  }
  await save.tap()

  // The list contains the new household with all its details.
  await page.getByRole('searchbox').fill('孙悦')
  await page.getByRole('button', { name: '孙悦-女' }).tap()
  for (const text of ['0012345678', '3栋/101', '3栋/102', '租客']) await page.getByText(text).last().waitFor()
  const edit = page.getByRole('button', { name: '编辑' })
  await edit.tap()
  await page.getByLabel('姓名').fill('不留')
  await page.getByRole('button', { name: '取消' }).tap()
  await edit.tap()
  expect(await page.getByLabel('姓名').inputValue()).toBe('孙悦')

  await page.getByLabel('姓名').fill('孙月')
  await page.getByRole('article').filter({ hasText: '房间信息2' }).getByRole('button', { name: '删除' }).tap()
  await page.getByRole('button', { name: '确认' }).tap()
  await page.getByRole('button', { name: '删除 1' }).tap()
  await page.getByRole('button', { name: '确认' }).tap()
  await save.tap()
  await edit.waitFor()
  await page.getByText('孙月').last().waitFor()
  expect(await page.getByText('房间信息2').count()).toBe(0)
  expect(await page.getByRole('button', { name: '预览 1' }).count()).toBe(0)

  await page.getByRole('button', { name: '删除' }).tap()
  await page.getByRole('button', { name: '确认' }).tap()
  await page.getByText('删除成功').waitFor()
  await page.getByText('暂无数据').waitFor()
})
