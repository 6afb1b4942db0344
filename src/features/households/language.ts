import { $getLanguageLowerCase } from '@/common/edition'

/** Joining and leaving rooms oneself is only offered where the app speaks Chinese. */
export const isChineseApp = () => /cn|tw/.test($getLanguageLowerCase())
