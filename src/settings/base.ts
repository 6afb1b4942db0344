/**
 * One record configures a deployment. What differs from one deployment to the next (addresses, ids, keys)
 * stands in the deployment's settings file; the rest is here, and the file may replace any of it.
 */

/** What the settings file of a deployment must supply. */
export interface DeploymentValues {
  /** Scheme and host of the application server, without a trailing "/". Empty: the server that the app came from. */
  baseURL: string
  /** Base address of the maker's web pages, ending in "/#/". */
  h5Link: string
  /** Server address for the network parameters of devices. It must be given, but nothing reads it. */
  iotIPAddress: string
  /** The server that carries the intercom's calls. */
  vphoneServerIp: string
  /** By which the application server and the maker's plug-ins know the app. */
  appId: string
  appSecret: string
  /** The companion mini-program and the app itself at the chat service. */
  wxMiniAppId: string
  wxAppId: string
  /** The companion mini-program on Alipay. */
  aliMiniAppId: string
  /** Key (32 characters) and vector (16) of the field encryption. */
  encryptedKey: string
  encryptedIV: string
  /** The number under which the app is filed with the authorities. Empty: none shows. */
  appRecordNum: string
  /** Advertising where points are claimed, on the home page and beside a visitor's request. Empty: none. */
  pointAdpid: string
  newsListAdpid: string
  openDoorAdpid: string
  /** Pictures that show where a community has none of its own: at home, for parking and for charging. */
  swiperImgList: string[]
  parkSwiperImgList: string[]
  chgSwiperImgList: string[]
  /** The file server with default pictures, menu icons and sounds, without a trailing "/". */
  fileServer: string
  /** The word in a link that marks the shop whose own app opens it. */
  pinduoduoDomainWord: string
}

/** Each has the form that its readers rely on; a value of another form is named when the app is built. */
export const deploymentForms: Record<keyof DeploymentValues, RegExp | 'list'> = {
  baseURL: /^(https?:\/\/[^/]+)?$/,
  h5Link: /\/#\/$/,
  iotIPAddress: /^\d+(\.\d+){3}$/,
  vphoneServerIp: /^\d+(\.\d+){3}$/,
  appId: /^[0-9a-f]{32}$/i,
  appSecret: /^[0-9a-f]{32}$/i,
  wxMiniAppId: /^wx[0-9a-f]{16}$/i,
  wxAppId: /^(wx[0-9a-f]{16})?$/i,
  aliMiniAppId: /^\d{16}$/,
  encryptedKey: /^[ -~]{32}$/,
  encryptedIV: /^[ -~]{16}$/,
  appRecordNum: /^/,
  pointAdpid: /^\d*$/,
  newsListAdpid: /^\d*$/,
  openDoorAdpid: /^\d*$/,
  swiperImgList: 'list',
  parkSwiperImgList: 'list',
  chgSwiperImgList: 'list',
  fileServer: /^(https?:\/\/.*[^/])?$/,
  pinduoduoDomainWord: /./,
}

export const baseSettings = {
  /** Of `vphoneServerIp`. */
  vphoneServerPort: '55060',
  /** Which release of the companion mini-program takes payments: 0 the published one, 1 a developer's, 2 one on trial. */
  launchMiniProgramType: 0,
  /** The companion mini-program's account, by which the shell's "ChatApp" opens it. Empty: opened by a link. */
  wxMiniOriginalId: '',
  /** The mini-programs in which two payment platforms take the money. */
  ppPayMiniAppId: '',
  jilinBankMiniAppId: '',

  /** The brand: what some editions differ by, and the folder of its menu pictures. */
  appName: 'hestrel',
  /** The app's name as users read it. */
  showAppName: 'Hestrel',
  company: 'peldrin',
  /** Below the folder `public`. */
  logoPath: '/sub-package/static/img/logo.png',
  appVersion: '5.2.194',
  /** Counts the releases, as the app stores and the server want it. */
  versionCode: '44106',
  /** The versions from which the account and its password, and the requests for a code, travel enciphered. */
  appEncryptedLowestVersion: '4.3.124',
  appGetCodeEncryptedLowestVersion: '5.2.161',

  /** What the language of an Android phone may become; any other one becomes the default. */
  supportLanguageList: [
    'de-DE',
    'en-US',
    'es-ES',
    'fr-FR',
    'pt-PT',
    'ru-RU',
    'th-TH',
    'zh-CN',
    'zh-TW',
    'el-GR',
    'ja-JP',
    'it-IT',
    'he',
    'iw',
    'tr-cn',
    'tr-tr',
  ],
  defaultLanguage: 'zh-CN',
  /** Locale key to short code; the short codes are tried in this order. */
  languageDictionary: {
    'en-US': 'en',
    'zh-CN': 'zh',
    'zh-HK': 'hk',
    'zh-TW': 'tw',
    'es-ES': 'es',
    'fr-FR': 'fr',
    'de-DE': 'de',
    'pt-PT': 'pt',
    'ru-RU': 'ru',
    'th-TH': 'th',
    'el-GR': 'el',
    'ja-JP': 'ja',
    'it-IT': 'it',
    he: 'he',
    iw: 'iw',
    'he-IL': 'he',
    'he-cn': 'he',
    'tr-cn': 'tr',
    'tr-tr': 'tr',
  } as Record<string, string>,

  /** Writes lines for developers into the log. */
  isDebug: true,
  /** Membership forms ask for an identity number when identity verification is on. */
  ifNeedID: false,
  /** Assumed when no current community is known. */
  industryType: 1,
  /** The main page's tabs: 0 those of residents, 1 of drivers who charge, 2 of drivers who park. */
  scene: 0,
  /** A server deployed for one customer. */
  isIndependentDeploy: false,
  /** There is advertising, where the community hasn't switched it off. */
  ifWithAds: true,
  /** Offers the sign-in by the phone operator. */
  isSupportAppUniverify: true,
  /** 1: menus drawn as icons in the theme colour; 2: pictures from the folder named by `appName`. */
  menuShowType: 0,
  /** The phone number for drivers who charge. */
  chgHotline: '',
  /** By which the chat app tells the end of a charge: the chargers' device model and the message templates there. */
  chargeMessageModelId: '',
  chargeMessageTemplateIds: [] as string[],
  /** Answers questions about purchases. */
  supportEmail: '',
  /** Who counts as the payer of a stay that costs nothing. */
  parkingPayerOpenId: '',
  parkingPayerAliUserId: '',
  /** Scheme and host of the service that makes passwords for the locks of rooms. Empty: the application server. */
  lockPasswordServer: '',
  /** Base address of the maker's pages for calls and cameras, ending in "/#/". Empty: that of `h5Link`. */
  callPagesLink: '',
  /** The outside parking operator's page for paying by the hour and by the month. */
  parkingPaymentLink: '',
  /** The registry in which the app's `appRecordNum` is filed. */
  filingRegistryLink: '',
  /** The page from which others install the app. Empty: the app can't be recommended. */
  appStoreLink: '',

  /**
   * The real-time service of the calls: its numeric app id, and the address of the module that joins its rooms. Scripts
   * run only from the app's own server and from that of the module.
   */
  TRTCSDKAPPID: '',
  videoRoomModule: '',
  /**
   * The server's operation that lets a resident into the room of an incoming call. Without one the phone signs for
   * itself with `TRTCSECRET`, the service's key of 64 hexadecimal digits. Whoever takes that out of the app can
   * join any call, so it is for trials only.
   */
  callPassOperation: '',
  TRTCSECRET: '',

  /**
   * The pictures of which maps are made, in the coordinates of Chinese maps: an address with {z}, {x} and {y}.
   * Without it maps show places on an empty ground.
   */
  mapTiles: '',

  /** In a browser the app plays doors, calls and Bluetooth itself. For trying it out, never for real use. */
  simulatesPhone: false,

  envType: undefined as string | undefined,
  /** Nothing reads these five. What the tab bar holds stands in `src/features/home/tabs.ts`. */
  isPlatPay: 0,
  isUseWxVoip: true,
  tabbarNum: undefined as number | undefined,
  mallTabbarIndex: undefined as number | undefined,
  notIndependentDeployMineTabbarIndex: undefined as number | undefined,
  /** Fragments of `baseURL` by which two deployments with rules of their own are known. */
  quarlinAddresses: [] as string[],
  braskAddress: '',
  /** The `baseURL` whose users top up their charging wallet by larger amounts. */
  morvaleAddress: '',
}

export type Settings = typeof baseSettings & DeploymentValues

export type Environment = 'DEVELOPMENT' | 'TEST' | 'PRODUCTION'

export const environmentOverrides: Record<Environment, Partial<Settings>> = {
  DEVELOPMENT: {},
  TEST: {},
  PRODUCTION: { isDebug: false },
}
