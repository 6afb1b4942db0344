// The chat app as a browser plays it: a sheet asks how the payment ends.
import { uniEnvConfigParams } from '@/settings'
import type { ChatApp } from './chatApp'

type Ending = 'pay' | 'cancel' | 'fail'

const askHow = () =>
  new Promise<Ending>((resolve) => {
    const sheet = document.createElement('dialog')
    sheet.className = 'modal'
    sheet.innerHTML = `<h2>模拟支付</h2><p>这笔支付的结果是？</p>
      <footer><button value="cancel">取消</button><button value="fail">失败</button>
      <button value="pay" class="main" autofocus>支付</button></footer>`
    sheet.addEventListener('click', ({ target }) => {
      if (target instanceof HTMLButtonElement) sheet.close(target.value)
    })
    sheet.addEventListener('close', () => {
      sheet.remove()
      resolve((sheet.returnValue || 'cancel') as Ending)
    })
    document.body.append(sheet)
    sheet.showModal()
  })

async function settle(order: string) {
  const ending = await askHow()
  if (ending === 'cancel') throw Object.assign(new Error(), { code: 'CANCELLED' })
  if (ending === 'fail') throw new Error('余额不足')
  // The payment platform tells the server.
  await fetch(`${uniEnvConfigParams.baseURL}/payConfig/web/paid`, {
    method: 'POST',
    body: new URLSearchParams({ order }),
  })
}

export const simulatedChatApp: ChatApp = {
  signIn: async () => ({ code: 'sample-code' }),
  pay: ({ package: order }) => settle(order),
  openMiniProgram: ({ path }) => settle(path.slice(path.lastIndexOf('=') + 1)),
}
