import { $getLanguageLowerCase } from '@/common/edition'

/** Whether the app is in Chinese. Only then can users join and leave rooms by themselves. */
export const isChineseApp = () => /cn|tw/.test($getLanguageLowerCase())
