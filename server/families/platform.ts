import { ok, type Handlers } from '../reply.ts'

// The platform's own parameters and its regions.
export const platform: Handlers = {
  '/platPlatformParam/app/getPlatformParam': { open: () => ok({ adpidMiniBanner: '' }) },
  '/platCity/app/getCityByIp': { open: () => ok({ code: '4403' }) },
}
