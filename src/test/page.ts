import { mount, type VueWrapper } from '@vue/test-utils'
import { defineComponent, h, type Component } from 'vue'
import { openPage, registerPages, restartAt } from '@/navigation'
import PageStack from '@/navigation/PageStack.vue'

/** Unmounted before the next one opens: it would render the next one's pages, too. */
let app: VueWrapper | undefined

/** Opens a component as a page with the given values, on top of another page. */
export async function openAsPage(component: Component, values?: Record<string, unknown>) {
  registerPages({
    '/pages/main/main': async () => ({ default: defineComponent(() => () => h('p', 'main')) }),
    '/pages/to-link/to-link': async () => ({ default: component }),
  })
  await restartAt('/pages/main/main')
  app?.unmount()
  app = mount(PageStack, { attachTo: document.body })
  await openPage('/pages/to-link/to-link', values)
  return app
}
