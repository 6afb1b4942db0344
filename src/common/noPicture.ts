import { uniEnvConfigParams } from '@/settings'

/** The address of a picture to show in place of a missing one. */
export const noPicture = `${uniEnvConfigParams.fileServer}/app/file/no-picture.png`
