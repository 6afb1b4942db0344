import { expect, test } from 'vitest'
import { store } from '@/platform/storage'
import { $getMiniAd } from './advertising'

test('finds the last ad slot of a type, and none if the user’s advertising is switched off', () => {
  store('homeInfo', { platformConfig: { adpidMiniBanner: 'wx:1;uni:2;uni:3' } })
  store('userInfo', { isShieldAppAd: false })
  expect(['wx', 'uni', 'other'].map((type) => $getMiniAd(type))).toEqual(['1', '3', ''])
  expect($getMiniAd('uni', 'adpidOther')).toBe(false)
  store('userInfo', { isShieldAppAd: true })
  expect($getMiniAd('uni')).toBe(false)
})
