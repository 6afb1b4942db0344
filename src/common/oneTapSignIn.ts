// Signs in with the phone number of the SIM card, which the phone's operator confirms.
import { $showToast, whileLoading } from '@/navigation'
import { $showLog } from '@/platform/log'
import { operatorSignIn } from '@/platform/operatorSignIn'
import { readStored, store } from '@/platform/storage'
import { uniEnvConfigParams } from '@/settings'

const failureTexts: Record<string, string> = {
  '-7': '请检查应用的一键登录服务是否已配置并通过审核',
  1000: '应用未开通一键登录服务，请检查是否已配置并通过审核',
  1001: '应用所有者账号信息异常，请检查账号一键登录服务是否正常',
  1002: '应用所有者账号信息异常，请检查账号余额是否充足',
  4001: '请求参数异常，请联系官方人员',
  4003: '开发者账户appid 校验异常，联系官方人员',
  5000: '请检查SIM卡是否停机欠费或token是否过期',
  20202: '未开启数据流量，请打开移动数据流量',
  30001: '当前网络环境不适合执行该操作',
  30004: '其他错误',
  30005: '未开启数据流量，请打开移动数据流量',
  30006: '一键登录失败',
  30007: '获取手机号码校验token失败',
  30008: '用户点击了自定义按钮',
  40004: '应用不存在，请确保应用已通过审核后，且已重新打包',
  40047: '一键登录获取手机号码失败',
  40053: '手机号校验失败',
  40101: '检查一下手机卡类型是否是正常运营商手机卡，关闭飞行模式后重新尝试。',
  40201: '检查一下手机卡类型是否是正常运营商手机卡，关闭飞行模式后重新尝试。',
  40301: '检查一下手机卡类型是否是正常运营商手机卡，关闭飞行模式后重新尝试。',
}
const choseOtherWay = '30002'
const closedScreen = '30003'

export interface OneTapToken {
  uniToken: string
  openid: string
}

function signInScreen() {
  const { h5Link, appName, logoPath } = uniEnvConfigParams
  return {
    title: '快速登录',
    logo: logoPath,
    signIn: '本机号码一键登录',
    other: '手机号登录',
    consent: [
      { text: '我已阅读并同意' },
      { text: '隐私政策', address: `${h5Link}privacy-zh?appName=${appName}` },
      { text: '用户协议', address: `${h5Link}protocol?appName=${appName}` },
      { text: '，未注册的手机号将自动创建Hestrel账号' },
    ],
    color: '#07C160',
  }
}

export const $univerifyManager = {
  /** Prepares the operator's screen, so that it opens faster later. */
  async preLogin() {
    const operator = operatorSignIn()
    if (!operator) return
    const info = readStored<Record<string, unknown>>('univerifyInfo')
    try {
      await operator.prepare()
      store('univerifyInfo', { ...info, isLogin: true })
    } catch (error) {
      store('univerifyInfo', { ...info, isLogin: false, errMsg: (error as Error).message })
    }
    $showLog('preLogin', readStored('univerifyInfo'))
  },

  /**
   * Shows the operator's screen. If the user signs in, it stays open until the caller closes it. Returns "other" if the
   * user wants to sign in another way, and `undefined` if they close the screen or have been told of a failure.
   */
  async login(): Promise<OneTapToken | 'other' | undefined> {
    const operator = operatorSignIn()
    if (!operator) {
      $showToast('暂不支持一键登录')
      return
    }
    try {
      const { accessToken, openId } = await whileLoading(operator.signIn(signInScreen()))
      return { uniToken: accessToken, openid: openId }
    } catch (error) {
      const { code, message } = error as { code?: string | number; message: string }
      const reason = String(code)
      const isChoice = reason === choseOtherWay || reason === closedScreen
      if (!isChoice) $showToast(`${failureTexts[reason] ?? message}(${reason})`)
      setTimeout($univerifyManager.close, isChoice ? 0 : 500)
      return reason === choseOtherWay ? 'other' : undefined
    }
  },

  /** Ignores errors: the user may already have closed the screen. */
  async close() {
    try {
      await operatorSignIn()?.close()
    } catch (error) {
      $showLog('screen not closed', String(error))
    }
  },
}
