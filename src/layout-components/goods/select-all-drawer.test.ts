import { expect, test } from 'vitest'
import { page as browser } from 'vitest/browser'
import { mountInPage } from '@/components/testing'
import SelectAllDrawer from './select-all-drawer.vue'

test.each([
  [{ currentTotal: 20, total: 25, ready: true }, [true, true]],
  [{ currentTotal: 20, total: 25, ready: false }, [true, false]],
  [{ currentTotal: 0, total: 0, ready: true }, [false, false]],
])('%o: only goods that the list shows can be chosen', async (props, expected) => {
  mountInPage(SelectAllDrawer, { props: { visible: true, ...props } })
  const choices = ['本页商品全选', '所有商品全选'].map((name) => browser.getByRole('button', { name }))
  await expect.element(choices[0]!).toBeVisible()
  expect(choices.map((button) => !(button.element() as HTMLButtonElement).disabled)).toEqual(expected)
})
