/*
 * Mounts the drawer for changing prices with its price dialog mocked, changes prices by their
 * buttons and reads the margins shown and the list emitted on saving. Changes gather in the drawer
 * until then, and closing it drops them. A price that is locked, hidden or of no known kind must
 * not even open the dialog.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { mountInPage } from '@/components/testing'
import { goodChangePrice } from '@/utils/change-price'
import { details } from '../testing'
import EditPriceDrawer from './edit-price-drawer.vue'

// Vitest hoists this call above the imports, so the drawer gets the mocked function as well.
vi.mock('@/utils/change-price', () => ({ goodChangePrice: vi.fn() }))

function open(props: object = {}) {
  const priceInfo = { ...details().priceInfo, costPrice: '100', sellPrice: '150', peerPrice: '***', livePrice: '0' }
  // 不明 has no entry in `priceKinds`: its margin is shown, but it can't be changed.
  const priceList = [
    { key: '内部价', value: '120' },
    { key: '不明', value: '1' },
  ]
  const priceKinds = [
    { id: 'b', groupName: '活动价', groupKey: 'OtherPrice1' },
    { id: 'a', groupName: '内部价', groupKey: 'OtherPrice3' },
  ]
  const drawer = mountInPage(EditPriceDrawer, {
    props: { visible: true, id: '7', priceInfo, priceList, priceKinds, ...props },
  })
  vi.mocked(goodChangePrice).mockReset()
  return {
    drawer,
    async change(name: string, answer?: { price: string; remark: string }) {
      vi.mocked(goodChangePrice).mockResolvedValueOnce(answer)
      document.querySelector<HTMLElement>(`[aria-label=修改${name}]`)!.click()
      await flushPromises()
    },
    save: () => [...document.querySelectorAll('button')].find((one) => one.textContent!.trim() === '保存')!.click(),
  }
}
const rates = () => [...document.querySelectorAll('small')].map((one) => one.textContent!.replace('成本利润率', ''))

test('what was changed is saved in one piece, under the number of its kind', async () => {
  const { drawer, change, save } = open()
  // On a cost of 100, a price of 150 gives 50%, 120 gives 20% and 1 gives -99%. A hidden price
  // stays hidden, and a price of 0 has no margin.
  expect(rates()).toEqual(['50.00%', '***', '--', '20.00%', '-99.00%'])
  await change('内部价', { price: '99.5', remark: '月底' })
  await change('成本价', { price: '80', remark: '' })
  await change('销售价')
  // The new cost of 80 counts for unchanged prices too: 150 / 80 - 1 is 87.5%. For 内部价, 99.5 / 80
  // - 1 is 24.375%, shown as 24.38%. 销售价 got no answer and keeps its 150.
  expect(rates()).toEqual(['87.50%', '***', '--', '24.38%', '-98.75%'])
  save()
  // The cost comes first although it was changed after 内部价, and `before` holds the prices from the
  // props.
  expect(drawer.emitted('save')).toEqual([
    [
      [
        { key: 'costPrice', before: '100', priceType: 2, id: '7', price: '80', remark: '' },
        { key: '内部价', before: '120', priceType: 8, id: '7', price: '99.5', remark: '月底' },
      ],
    ],
  ])

  // What was not saved is gone the next time.
  await drawer.setProps({ visible: false })
  await drawer.setProps({ visible: true })
  save()
  expect(drawer.emitted('save')![1]).toEqual([[]])
})

test.each([
  ['成本价', { lockStatus: true }],
  ['成本价', { settlementStatus: true }],
  ['成本价', { hasPayCostPrice: true }],
  ['同行价', {}],
  ['不明', {}],
])('%s can not be changed with %j', async (name, props) => {
  const { change } = open(props)
  await change(name)
  expect(goodChangePrice).not.toHaveBeenCalled()
  // The block is on the cost alone: in the same drawer another price still opens the dialog.
  if (name === '成本价') {
    await change('销售价')
    expect(goodChangePrice).toHaveBeenCalledTimes(1)
  }
})
