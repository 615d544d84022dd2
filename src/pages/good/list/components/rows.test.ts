import { expect, test, vi } from 'vitest'
import { mountInPage } from '@/components/testing'
import type { GoodListItem } from '@/models/good/list'
import { useUserStore } from '@/store/user'
import GoodItemConcise from './good-item-concise.vue'
import GoodItemDetailed from './good-item-detailed.vue'

const good = (values: Partial<GoodListItem> = {}) =>
  ({
    id: '1',
    name: 'Kelly 28',
    status: 3,
    productCount: 1,
    priceList: [],
    checkStatus: 3,
    identifyStatus: 5,
    maintainStatus: 2,
    sellPrice: '12.50',
    costPrice: 0,
    ...values,
  }) as GoodListItem

test('prices are shown as they are, hidden or missing, with their last change', () => {
  const view = mountInPage(GoodItemDetailed, {
    props: {
      item: good({
        sellPriceUp: 1,
        costPriceUp: 3,
        peerPrice: '***',
        peerPriceUp: 2,
        livePrice: '',
        priceList: [{ key: '会员价', value: '0' }],
      }),
    },
  })
  expect(view.get('.prices').text().split('\t')).toEqual([
    '销售\u00a012.5',
    '成本\u00a0-',
    '同行价\u00a0***',
    '直播\u00a0-',
    '专柜价\u00a0-',
    '会员价\u00a0-',
  ])
  expect(view.findAll('.price').map((price) => price.classes().slice(1).join())).toEqual([
    'raised',
    '',
    'lowered',
    '',
    '',
    '',
  ])
})

test.each([
  ['tells', [], true],
  ["doesn't tell", ['products_businesstime_power'], false],
] as const)('a row %s the day of stock-in to who holds %j', (_, rights, told) => {
  useUserStore().permission.powerList = [...rights]
  const row = mountInPage(GoodItemDetailed, { props: { item: good({ stockInDate: '2026-12-01' }) } })
  expect(row.text().includes('2026-12-01')).toBe(told)
})

test.each([
  [{ status: 4, xianyu: 1, b2BStatus: 1 }, '已下架', 2, 0],
  [{ status: 2, dd: 1 }, '在途', 1, 1],
  [{ status: 3 }, '', 0, 0],
])('%o: state "%s", %i channels on the card and %i on the row', (values, state, onCard, onRow) => {
  for (const [view, channels] of [
    [GoodItemDetailed, onCard],
    [GoodItemConcise, onRow],
  ] as const) {
    const row = mountInPage(view, { props: { item: good(values) } })
    expect([row.find('.good-photo').text(), row.findAll('.channels img').length]).toEqual([state, channels])
  }
})

test('a finger that rests on the picture asks for goods like it, one that moves or lifts does not', async () => {
  vi.useFakeTimers()
  const row = mountInPage(GoodItemDetailed, { props: { item: good() } })
  const photo = row.find('.good-photo')
  for (const end of ['touchmove', 'touchend']) {
    await photo.trigger('touchstart')
    vi.advanceTimersByTime(900)
    await photo.trigger(end)
    vi.advanceTimersByTime(900)
  }
  expect(row.emitted('on-recognize')).toBeUndefined()
  await photo.trigger('touchstart')
  vi.advanceTimersByTime(1000)
  expect(row.emitted('on-recognize')).toHaveLength(1)
  const lifted = new Event('touchend', { cancelable: true })
  photo.element.dispatchEvent(lifted)
  expect(lifted.defaultPrevented).toBe(true) // no tap follows
  vi.useRealTimers()

  await photo.trigger('click')
  expect([row.emitted('image-tap')?.length, row.emitted('tap')]).toEqual([1, undefined])
})
