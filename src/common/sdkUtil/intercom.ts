// The maker's intercom, which door stations call over: sign in, call a station, and block a station's calls.
import { $t } from '@/locale'
import { $showToast, whileLoading } from '@/navigation'
import { hasMakerPlugins, intercomPlugin, type PluginAnswer } from '@/platform/makerPlugins'
import { uniEnvConfigParams } from '@/settings'

const errors: Record<number, readonly [key: string, fallback: string]> = {
  1: ['port_error', '失败（本地端口异常）'],
  2: ['token_error', 'Token错误'],
  3: ['login_data_processing_failed', '登录数据处理失败'],
  4: ['net_error', '网络错误'],
  9: ['video_error', '音视频注册失败'],
  601: ['services_been_destroyed', '音视频服务已销毁'],
  802: ['cameraId', '参数 cameraId 错误'],
  803: ['video_rotation', '参数 videoRotation 错误，角度错误：角度范围 0~360'],
  804: ['video_size', '参数 videoSize 错误,需传入字符串：720p、vga、qvga、qcif'],
  805: ['uninit', '未初始化错误'],
  806: ['login_error', '未登录错误'],
  807: ['call_status', '不在通话状态'],
  808: ['unsupported_audio_and_video_formats', '不支持的音视频格式'],
  809: ['context_is_empty', 'Context为空'],
  811: ['invalid_heartbeat_interval', '无效的心跳间隔'],
  812: ['local_port_error', '本地端口错误'],
  820: ['service', '服务未准备'],
  821: ['no_account', '当前设备没有对讲账号'],
  822: ['not_bound_video_communication_account', '登录账号未绑定视频通讯帐号'],
  823: ['cpu_architecture_does_not_support', 'CPU架构不支持'],
  824: ['parameter_error', '参数错误'],
  825: ['accessToken_is_empty', 'AccessToken为空'],
  826: ['door_open_timeout', '开门超时'],
  999: ['unknown', '未知错误'],
  10000: ['devsn_not_null', '设备序列号不能为空'],
  [-1]: ['initialization_interface_has_not_been_called', '尚未调用初始化接口'],
  [-2]: ['wrong_account_name_or_password', '登录失败，账户名或者密码错误'],
  [-3]: ['calling_account_cannot_be_empty', '呼叫账号不能为空'],
  [-4]: ['call_account_is_offline', '呼叫账户不在线'],
  [-5]: ['no_incoming_call', '当前无来电通话，不能 接听/挂断/开门'],
  [-6]: ['opening_failure', '开门失败，无响应'],
  [-7]: ['set_account_list_white_list', '设置的账户列表--白名单，不能为空'],
  [-8]: ['voip_is_empty', 'VOIP 为空'],
  [-9]: ['wrong_input_information', '输入信息有误'],
  [-10]: ['cant_call_yourself', '不能呼叫自己'],
  [-11]: ['no_network_connection', '无网络连接'],
  [-12]: ['login_failed', '登陆失败'],
  [-13]: ['incoming_parameter_format_error', '传入参数格式错误'],
  [-14]: ['blacklist_requires_login_first', '设置黑名单需先登陆'],
  [-15]: ['failed_to_set_blacklist', '设置黑名单失败'],
  [-16]: ['call_is_initializing', '通话正在初始化，请稍后再拨'],
  [-17]: ['refuses_to_use', '用户拒绝在 2G/3G/4G 环境下使用通话功能'],
  [-18]: ['no_call_monitoring_has_been_added', '尚未添加来电监听'],
}

function showFailure({ errorCode }: PluginAnswer, key: string, fallback: string) {
  if (errorCode !== 0) $showToast(`${$t(...(errors[errorCode] ?? [key, fallback]))}(${errorCode})`)
}

/** Signs in to the intercom with the user's phone number, after every sign-in to the app. */
export async function loginVPhoneServer(account: string) {
  if (!hasMakerPlugins) return
  const { appId, appSecret, vphoneServerIp, vphoneServerPort } = uniEnvConfigParams
  const signIn = { account, appId, appSecret, loginType: 1, vphoneServerIp, vphoneServerPort }
  const answer = await intercomPlugin.ask('loginVPhoneServer', [signIn])
  if (answer) return showFailure(answer, 'login_video_fail', '当前登录音视频服务器失败')
  $showToast($t('not_support_logging_in_to_the_audio_and_video_server', '当前app不支持登录音视频服务器'))
}

/** Calls a door station: `account` is its serial number and `kind` is 2. The plug-in shows the call. */
export async function callAccount(account: string, kind: number, callerPhone: string, name: string) {
  const answer = await whileLoading(intercomPlugin.ask('callAccount', [account, kind, callerPhone, name]))
  if (answer) showFailure(answer, 'call_fail', '呼叫失败')
  else $showToast($t('app_does_not_support_calling', '当前app不支持呼叫'))
}

/** Tells the user the result. Returns the answer, or `undefined` if the change failed. */
async function changeBlackList(
  ask: Promise<PluginAnswer<void> | undefined>,
  texts: Record<'success' | 'failure' | 'unsupported', string>,
) {
  const answer = await whileLoading(ask)
  $showToast(!answer ? texts.unsupported : answer.errorCode === 0 ? texts.success : texts.failure)
  return answer?.errorCode === 0 ? answer : undefined
}

/** Blocks calls from a door station: `account` is its serial number and `kind` is 2. */
export const addAccountToBlackList = (account: string, kind: number) =>
  changeBlackList(intercomPlugin.ask('addAccountToBlackList', [account, kind]), {
    success: $t('add_blacklist_success', '添加黑名单成功'),
    failure: $t('add_blacklist_fail', '添加黑名单失败'),
    unsupported: $t('does_not_support_adding_blacklist', '当前app不支持添加黑名单'),
  })

export const removeAccountFromBlackList = (account: string) =>
  changeBlackList(intercomPlugin.ask('removeAccountFromBlackList', [account]), {
    success: $t('remove_blacklist_success', '移除黑名单成功'),
    failure: $t('remove_blacklist_fail', '移除黑名单失败'),
    unsupported: $t('does_not_support_removing_the_blacklist', '当前app不支持移除黑名单'),
  })

/** The serial numbers of the blocked door stations, in `data`. */
export async function getBlackList() {
  const answer = await whileLoading(intercomPlugin.ask('getBlackList', []))
  if (answer?.errorCode === 0) return answer
  if (answer) $showToast($t('get_blacklist_fail', '获取黑名单列表失败'))
}
