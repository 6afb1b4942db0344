import { flushPromises, mount } from '@vue/test-utils'
import { defineComponent, h, nextTick, ref } from 'vue'
import { beforeEach, expect, test } from 'vitest'
import { $showToast, goBack, openPage, registerPages, stack } from '@/navigation'
import DialogLayer from '@/navigation/DialogLayer.vue'
import { openAsPage } from '@/test/page'
import PopUp from './PopUp.vue'

const popUp = ref<InstanceType<typeof PopUp>>()
const page = defineComponent(() => () => h(PopUp, { ref: popUp }, () => h('textarea')))
let app: Awaited<ReturnType<typeof openAsPage>>

beforeEach(async () => {
  app = await openAsPage(page)
  popUp.value!.show()
  await nextTick()
})
const shows = () => app.get('dialog').element.open && app.find('textarea').exists()

test.each([
  ['the back gesture', () => goBack()],
  ['a tap on the mask', () => app.get('dialog').trigger('click')],
  ['the Escape key', () => app.get('dialog').trigger('cancel')],
  ['a call of its close method', () => popUp.value!.close()],
])('%s closes the window but not the page', async (_, close) => {
  expect(shows()).toBe(true)
  await close()
  await nextTick()
  expect(shows()).toBe(false)
  expect(stack).toHaveLength(2)
})

test('a tap inside leaves the window open', async () => {
  await app.get('textarea').trigger('click')
  expect(shows()).toBe(true)
})

test('the window hides while another page covers it, and returns afterwards', async () => {
  registerPages({ '/mine/pages/about/about': async () => ({ default: defineComponent(() => () => h('p')) }) })
  await openPage('/mine/pages/about/about')
  await nextTick()
  expect(app.get('dialog').element.open).toBe(false)
  goBack()
  await flushPromises()
  expect(shows()).toBe(true)
})

test('a toast appears inside the open window, so that screen readers announce it', async () => {
  const layer = mount(DialogLayer)
  $showToast('照片未上传')
  await flushPromises()
  expect(app.get('dialog').text()).toContain('照片未上传')
  layer.unmount()
})
