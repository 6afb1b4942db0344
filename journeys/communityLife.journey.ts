import { expect, test } from 'vitest'
import { openLink, usePhones } from './phone'

const { openAppAs } = usePhones()

test('a resident corrects a forbidden word in a note, posts the note once and comments on it', async () => {
  const page = await openAppAs('resident', '/sub-package1/pages/mytalk/mytalk')
  await page.getByRole('button', { name: '发布' }).tap()
  const text = page.getByRole('textbox', { name: '记录你身边的事' })
  await text.tap()
  await page.keyboard.type('vpn & <b>茶</b>')
  await page.keyboard.press('Enter')
  await page.keyboard.type('周六见')
  const posts: string[] = []
  page.on('request', (request) => void (request.url().endsWith('/appNote/app/add') && posts.push('')))
  const post = page.getByRole('button', { name: '发布', exact: true }).last()
  await post.tap()
  await page.getByText('内容包含敏感词').waitFor()
  expect(await text.locator('mark').allInnerTexts()).toEqual(['VPN'])
  expect(await text.innerText()).toBe('VPN & <b>茶</b>\n周六见')

  await text.locator('mark').dblclick()
  await page.keyboard.type('桂花')
  await post.dblclick()
  await page.getByText('发布成功').waitFor()
  await page.getByText('访客授权').waitFor()
  expect(posts).toHaveLength(2)

  await openLink(page, '/sub-package1/pages/mytalk/mytalk')
  const note = page.getByRole('article').filter({ hasText: '桂花 & <b>茶</b>' })
  // The text is empty until the browser has rendered the row.
  await expect.poll(() => note.locator('p').first().innerText()).toBe('桂花 & <b>茶</b>\n周六见')
  await note.getByRole('button', { name: '刚刚' }).tap()
  await page.getByRole('button', { name: '评论' }).tap()
  await page.getByRole('button', { name: '发送' }).tap()
  await page.getByText('评论内容不能为空').first().waitFor()
  await page.getByPlaceholder('请输入评论内容…').fill('我也来')
  await page.getByRole('button', { name: '发送' }).tap()
  await page.getByRole('article').getByText('我也来').waitFor()
})

test('a resident reports a repair and reads the reply from staff', async () => {
  const resident = await openAppAs('resident', '/sub-package1/pages/repair/repair')
  await resident.getByLabel('报修类型').selectOption('门窗')
  await resident.getByLabel('报修地址').selectOption({ index: 1 })
  await resident.getByLabel('报修内容').fill('阳台门关不严')
  await resident.getByRole('button', { name: /预约时间/ }).tap()
  await resident.getByRole('button', { name: /^确[定认]$/ }).tap()
  await resident.getByRole('button', { name: '提交' }).tap()
  await resident.getByText('提交成功').waitFor()
  const thread = resident.getByRole('article').first().getByRole('button', { name: '反馈详情' })
  await thread.tap()
  await resident.getByPlaceholder('回复').fill('请下午来')
  await resident.getByRole('button', { name: '发送' }).tap()
  await resident.getByRole('listitem').getByText('请下午来').waitFor()

  const staff = await openAppAs('staff', '/sub-package/pages/repair-report/index')
  await staff.getByRole('article').filter({ hasText: '阳台门关不严' }).getByRole('button').tap()
  await staff.getByRole('listitem').getByText('请下午来').waitFor()
  await staff.getByPlaceholder('回复').fill('三点到')
  await staff.getByRole('button', { name: '发送' }).tap()
  await staff.getByRole('listitem').getByText('三点到').waitFor()

  await resident.goBack()
  await thread.tap()
  await resident.getByRole('listitem').getByText('三点到').waitFor()
})

test('harmful HTML in a neighbour’s text doesn’t keep other pages from opening', async () => {
  const page = await openAppAs('resident')
  // Unless the app removes them, these nested columns take minutes to render.
  const columns = '<div style="color: red; columns: 2">'.repeat(20)
  const data = { name: '包饺子', content: `<i id="Capacitor"></i>${columns}<p>周六见</p>` }
  await page.route('**/appActivity/app/getById*', (route) => route.fulfill({ json: { code: 0, data } }))
  await openLink(page, '/sub-package1/pages/activitydetail/activitydetail?id=1')
  await page.getByText('周六见').waitFor()
  expect(await page.getByText('周六见').evaluate((text) => getComputedStyle(text).color)).toBe(
    'rgb(255, 0, 0)',
  )
  await openLink(page, '/mine/pages/feedback/feedback')
  await page.getByText('提交反馈').waitFor()
})
