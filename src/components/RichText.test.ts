import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { $jumpLink } from '@/common/links'
import RichText from './RichText.vue'

vi.mock('@/common/links', () => ({ $jumpLink: vi.fn() }))

test('the app itself opens the links and image-map areas of a text', () => {
  const html = '<i></i><a href="tel:110"><b>call</b></a><map><area href="https://a.example/"></map>'
  const text = mount(RichText, { props: { html }, attachTo: document.body })
  for (const selector of ['b', 'area']) {
    const click = new MouseEvent('click', { bubbles: true, cancelable: true })
    text.find(selector).element.dispatchEvent(click)
    expect(click.defaultPrevented).toBe(true)
  }
  expect(vi.mocked($jumpLink).mock.calls.flat()).toEqual(['tel:110', 'https://a.example/'])
})
