/*
 * Goes from the first tab to the second and back with real scrolling and typing. The second view
 * isn't in the document until its tab is tapped; after that both stay there, and the one not
 * chosen is merely invisible, which is how its scroll offset and its input survive.
 */
import { expect, test } from 'vitest'
import { h } from 'vue'
import { mountInPage } from '@/components/testing'
import OwnTabBar from './own-tab-bar.vue'

test('a view is made when it is first shown, and found again as it was left', async () => {
  const page = mountInPage({
    render: () =>
      h(
        'main',
        { style: 'height: 400px' },
        h(
          OwnTabBar,
          {
            tabs: [
              { id: 'home', name: '首页', icon: 'home' },
              { id: 'mine', name: '我的', icon: 'user' },
            ],
          },
          {
            // Much taller than the page's 400px, so the offset of 700 can be reached; with less
            // room the browser would cut it down.
            home: () => h('div', { style: 'height: 2000px' }),
            mine: () => h('input'),
          },
        ),
      ),
  })
  const tap = (name: string) =>
    page
      .findAll('nav button')
      .find((tab) => tab.text() === name)!
      .trigger('click')
  expect(page.find('input').exists()).toBe(false)
  const home = page.get('.view').element
  home.scrollTo(0, 700)
  await tap('我的')
  await page.get('input').setValue('Kelly')
  expect(getComputedStyle(home).visibility).toBe('hidden')
  await tap('首页')
  expect([home.scrollTop, getComputedStyle(home).visibility, page.get('input').element.value]).toEqual([
    700,
    'visible',
    'Kelly',
  ])
})
