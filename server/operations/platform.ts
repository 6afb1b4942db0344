import { ok, type Handlers } from '../reply.ts'

// Parameters of the whole platform, and the user's city.
export const platform: Handlers = {
  '/platPlatformParam/app/getPlatformParam': { open: () => ok({ adpidMiniBanner: '' }) },
  '/platCity/app/getCityByIp': { open: () => ok({ code: '4403' }) },
}
