// Placeholders for the maker's web pages. The real texts are on the maker's own site.

const titles = {
  'privacy-zh': '隐私政策',
  privacy: '隐私政策',
  protocol: '用户协议',
  logout: '账号注销协议',
  personalInfoCollectList: '个人信息收集清单',
  sdkInfoCollectList: '第三方信息共享清单',
  operationGuide: 'APP与小程序快速操作指南',
  cannotReceiveIntercom: '为什么对讲呼叫时收不到响铃提醒',
  'trtc/index': '呼叫物业',
  'video/tgDevCall': '查看视频',
  vip: '会员服务协议',
  goods: '社区超市',
  mobileType: '下载新版本',
  payShare: '物业账单',
  'invoice/downloadInvoice': '下载发票',
  checkout: '收银台',
}

const page = `<!doctype html>
<html lang="zh-CN">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>Hestrel</title>
<style>
body { margin: 0; padding: 20px; color: #1f2329; font: 16px/1.7 sans-serif }
h1 { font-size: 20px }
button { padding: 12px 20px; border: 0; border-radius: 8px; background: #07c160; color: #fff; font: inherit }
</style>
<h1></h1>
<p>这是示例页面，正式内容由网站提供。</p>
<button id="pay" hidden>支付</button>
<button id="back">返回</button>
<script>
const titles = ${JSON.stringify(titles)}
const show = () => {
  const [name, values] = location.hash.slice(2).split('?')
  const camera = new URLSearchParams(values).get('devName') || ''
  document.querySelector('h1').textContent = (titles[name] || name) + ' ' + camera
  pay.hidden = name !== 'checkout'
}
show()
addEventListener('hashchange', show)
pay.onclick = async () => {
  const order = new URLSearchParams(location.hash.split('?')[1]).get('order')
  const answer = await fetch('/payConfig/web/paid', { method: 'POST', body: new URLSearchParams({ order }) })
  document.querySelector('p').textContent = (await answer.json()).code ? '订单不存在或已支付' : '支付成功'
}
back.onclick = () =>
  parent.postMessage({ pageType: 'webview-back', action: 'navigateBack' }, '*')
</script>
</html>
`

export const webPage = ({ pathname }: URL) =>
  pathname === '/web/' ? new Response(page, { headers: { 'content-type': 'text/html' } }) : undefined
