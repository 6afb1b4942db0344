import { expect, test } from 'vitest'
import { signIn, usePhones } from './phone'

const { openApp } = usePhones()

test('a new user registers, signs in, signs out and signs in again', async () => {
  const page = await openApp()
  const [phone, password] = ['13900000009', 'Hestrel.9']

  await page.getByRole('button', { name: '注册' }).tap()
  const registration = page.getByRole('region', { name: '手机注册' })
  await registration.getByPlaceholder('请输入手机号').fill(phone)
  await registration.getByRole('button', { name: '获取验证码' }).tap()
  await page.getByText('验证码已发送').waitFor()
  for (const code of ['654321', '123456']) {
    await registration.getByPlaceholder('请输入验证码').fill(code)
    await registration.getByRole('button', { name: '下一步' }).tap()
    if (code === '654321') await page.getByText('验证码错误').waitFor()
  }

  const lastStep = page.getByRole('region', { name: '设置密码' })
  await lastStep.getByPlaceholder('请输入密码').fill(password)
  await lastStep.getByPlaceholder('请再次输入密码').fill(password)
  await lastStep.getByRole('button', { name: '完成' }).tap()
  await page.getByText('注册成功，请登录').waitFor()

  // The sign-in page already contains the phone number.
  await page.getByRole('region', { name: '登录' }).waitFor()
  expect(await page.getByPlaceholder('请输入手机号').inputValue()).toBe(phone)
  await signIn(page, phone, password)

  await page.getByRole('button', { name: '我的', exact: true }).tap()
  await page.getByText(phone).tap()
  await page.getByText('退出').tap()
  await page.getByRole('button', { name: '确定' }).tap()

  await signIn(page, phone, 'Hestrel.8')
  await page.getByText('账号或密码错误').waitFor()
  await page.getByPlaceholder('请输入密码').fill(password)
  await page.getByRole('button', { name: '手机号登录' }).tap()
  await page.getByText('登录成功').waitFor()
})

test('a user registers by e-mail in Turkish', async () => {
  const page = await openApp('', { locale: 'tr-TR' })
  await page.getByRole('button', { name: 'Kayıt ol' }).tap()
  await page.getByRole('region', { name: 'E-posta ile kayıt' }).waitFor()
  await page.locator('[name=email]').fill('ayse@hestrel.example')
  await page.locator('.code-field button').tap()
  await page.locator('.code-field button', { hasText: /\d+s/ }).waitFor()
  await page.locator('[name=code]').fill('123456')
  await page.locator('[type=submit]:visible').tap()
  await page.locator('[name=password]:visible').fill('short')
  await page.locator('[name=password2]').fill('short')
  await page.locator('[type=submit]:visible').tap()
  await page.getByText('En az 8 karakter').waitFor()
  for (const name of ['password', 'password2']) await page.locator(`[name=${name}]:visible`).fill('Hestrel.9')
  await page.locator('[type=submit]:visible').tap()
  await page.locator('[name=username]').fill('ayse@hestrel.example')
  await page.locator('[name=password]:visible').fill('Hestrel.9')
  await page.locator('[type=submit]:visible').tap()
  await page.getByText('Henüz bir siteye bağlı değilsiniz').waitFor()
})
