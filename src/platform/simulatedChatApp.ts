// Simulates the chat app in a browser: a sheet asks how the payment ends.
import { uniEnvConfigParams } from '@/settings'
import type { ChatApp } from './chatApp'
import { showSimulatedSheet } from './simulatedSheet'
import { appVisible } from './visibility'

const askHow = () =>
  showSimulatedSheet('模拟支付', '这笔支付的结果是？', { cancel: '取消', fail: '失败', pay: '支付' })

async function settle(order: string) {
  const ending = await askHow()
  if (!ending || ending === 'cancel') throw Object.assign(new Error(), { code: 'CANCELLED' })
  if (ending === 'fail') throw new Error('余额不足')
  // On a real phone, the payment platform reports the payment to the server.
  await fetch(`${uniEnvConfigParams.baseURL}/payConfig/web/paid`, {
    method: 'POST',
    body: new URLSearchParams({ order }),
  })
}

export const simulatedChatApp: ChatApp = {
  signIn: async () => ({ code: 'sample-code' }),
  pay: ({ package: order }) => settle(order),
  // The mini-program covers the app until the payment ends.
  async openMiniProgram({ path }) {
    appVisible.value = false
    await settle(path.slice(path.lastIndexOf('=') + 1)).finally(() => (appVisible.value = true))
  },
}
