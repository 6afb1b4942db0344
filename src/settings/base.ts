/**
 * The settings of a deployment. Values that differ between deployments (addresses, ids, keys) are in the deployment's
 * settings file. All others are here, and the file may replace any of them.
 */

/** The values that every settings file must contain. */
export interface DeploymentValues {
  /** Scheme and host of the application server, without a trailing "/". Empty: the server that hosts the app. */
  baseURL: string
  /** Base address of the maker's web pages, ending in "/#/". */
  h5Link: string
  /** The server address for the network parameters of devices. Required, but unused. */
  iotIPAddress: string
  /** The server for intercom calls. */
  vphoneServerIp: string
  /** Identify the app to the application server and the maker's plug-ins. */
  appId: string
  appSecret: string
  /** The ids of the companion mini-program and of the app itself at the chat service. */
  wxMiniAppId: string
  wxAppId: string
  /** The id of the companion mini-program on Alipay. */
  aliMiniAppId: string
  /** Key (32 characters) and initialization vector (16) for encrypting fields. */
  encryptedKey: string
  encryptedIV: string
  /** The app's registration number with the authorities. Empty: not shown. */
  appRecordNum: string
  /**
   * The ids of the advertising slots: where users claim points, on the home page and beside a visitor's request. Empty:
   * no advertising there. The server names all other slots.
   */
  pointAdpid: string
  newsListAdpid: string
  openDoorAdpid: string
  /** Banners for communities that have none of their own: on the home page, for parking and for charging. */
  swiperImgList: string[]
  parkSwiperImgList: string[]
  chgSwiperImgList: string[]
  /** The file server with default pictures, menu icons and sounds, without a trailing "/". */
  fileServer: string
  /** Links that contain this word belong to a shop, and open in the shop's own app. */
  pinduoduoDomainWord: string
}

/** The format of each value. If a value doesn't match, the build stops and names it. */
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
  /** The port at `vphoneServerIp`. */
  vphoneServerPort: '55060',
  /** The version of the companion mini-program that takes payments: 0 published, 1 development, 2 trial. */
  launchMiniProgramType: 0,
  /** The companion mini-program's original id, by which the shell's "ChatApp" opens it. Empty: a link opens it. */
  wxMiniOriginalId: '',
  /** The mini-programs in which users pay through two of the payment platforms. */
  ppPayMiniAppId: '',
  jilinBankMiniAppId: '',

  /** The brand. Some features depend on it, and it names the folder of the menu pictures. */
  appName: 'hestrel',
  /** The app's name as users see it. */
  showAppName: 'Hestrel',
  company: 'peldrin',
  /** A path in the folder `public`. */
  logoPath: '/sub-package/static/img/logo.png',
  appVersion: '5.2.194',
  /** The release number for the app stores and the server. */
  versionCode: '44106',
  /** The first versions that encrypt the account and password at sign-in, and the requests for a verification code. */
  appEncryptedLowestVersion: '4.3.124',
  appGetCodeEncryptedLowestVersion: '5.2.161',

  /** The languages that the app accepts from an Android phone. For any other, it uses the default. */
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
    'he-cn',
    'iw',
    'tr-cn',
    'tr-tr',
  ],
  defaultLanguage: 'zh-CN',
  /** The short code for each locale key. The codes are tried in this order. */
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

  /** Writes debug messages to the log. */
  isDebug: true,
  /** Membership forms ask for an identity number when identity verification is on. */
  ifNeedID: false,
  /** Used while there is no current community. */
  industryType: 1,
  /** The tabs of the main page: 0 for residents, 1 for drivers who charge, 2 for drivers who park. */
  scene: 0,
  /** The server is deployed for a single customer. */
  isIndependentDeploy: false,
  /**
   * Shows advertising, unless the community has switched it off. At launch and in the home page's banner, only the
   * server can switch it off.
   */
  ifWithAds: true,
  /** Offers sign-in through the phone operator. */
  isSupportAppUniverify: true,
  /** 1: menus drawn as icons in the theme colour; 2: pictures from the folder named by `appName`. */
  menuShowType: 0,
  /** The hotline for drivers who charge. */
  chgHotline: '',
  /** For the chat app's message at the end of a charge: the chargers' device model and the message templates. */
  chargeMessageModelId: '',
  chargeMessageTemplateIds: [] as string[],
  /** For questions about purchases. */
  supportEmail: '',
  /** The accounts that are recorded as the payer when parking costs nothing. */
  parkingPayerOpenId: '',
  parkingPayerAliUserId: '',
  /** Scheme and host of the service that creates passwords for room locks. Empty: the application server. */
  lockPasswordServer: '',
  /** Base address of the maker's pages for calls and cameras, ending in "/#/". Empty: that of `h5Link`. */
  callPagesLink: '',
  /** The external parking operator's page for hourly and monthly payments. */
  parkingPaymentLink: '',
  /** The website of the registry that lists `appRecordNum`. */
  filingRegistryLink: '',
  /** The page where others can install the app. Empty: users can't recommend the app. */
  appStoreLink: '',

  /**
   * The real-time service for calls: its numeric app id, and the address of the module that joins its rooms. Scripts
   * may only come from the app's own server and from the module's.
   */
  TRTCSDKAPPID: '',
  videoRoomModule: '',
  /**
   * The server's operation that lets a resident into the room of an incoming call. Without it, the phone signs its own
   * pass with `TRTCSECRET`, the service's key of 64 hexadecimal digits. Only for trials: anyone who extracts the key
   * from the app can join any call.
   */
  callPassOperation: '',
  TRTCSECRET: '',

  /** The address of the map tiles, with {z}, {x} and {y}, in the coordinates of Chinese maps. Empty: no background. */
  mapTiles: '',

  /** In a browser, the app simulates doors, calls and Bluetooth. For trying it out, never for real use. */
  simulatesPhone: false,

  envType: undefined as string | undefined,
  /** These five are unused. The tabs are defined in `src/features/home/tabs.ts`. */
  isPlatPay: 0,
  isUseWxVoip: true,
  tabbarNum: undefined as number | undefined,
  mallTabbarIndex: undefined as number | undefined,
  notIndependentDeployMineTabbarIndex: undefined as number | undefined,
  /** Parts of `baseURL` by which the app recognizes two deployments with special rules. */
  quarlinAddresses: [] as string[],
  braskAddress: '',
  /** The `baseURL` of a deployment where users top up their charging wallet by larger amounts. */
  morvaleAddress: '',
}

export type Settings = typeof baseSettings & DeploymentValues

export type Environment = 'DEVELOPMENT' | 'TEST' | 'PRODUCTION'

export const environmentOverrides: Record<Environment, Partial<Settings>> = {
  DEVELOPMENT: {},
  TEST: {},
  PRODUCTION: { isDebug: false },
}
