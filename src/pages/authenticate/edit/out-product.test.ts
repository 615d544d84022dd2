/*
 * Tests the page on which a customer's item is described: what it saves and what it hands back
 * through the `described` event. `open` passes the item in the query and waits until the channels
 * are shown. The first tests give an order id and expect a request before the answer; the last
 * gives none and looks at the answer alone.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { tap } from '@/components/testing'
import { openForm, row, type } from '@/layout-components/forms/testing'
import type { AppraisalOrder } from '@/models/authenticate'
import type { Named } from '@/models/named'
import { authenticateService } from '@/services/authenticate'
import { commonService } from '@/services/common'
import { ok } from '@/services/testing'
import { bus } from '@/shell'
import { toUrl } from '@/shell/address'
import { useAppStore } from '@/store/app'
import OutProduct from './out-product.vue'

const bag = {
  id: 'i1',
  name: 'Kelly',
  brand: { id: '4', name: '爱马仕' },
  category: { id: '101', name: '手提包' },
  attachment: [{ id: 'a1', name: '防尘袋' }],
  price: 38000,
  productImgList: ['/1.jpg', '/2.jpg'],
}
/**
 * What the server gets of `bag`: choices as bare ids, the price as text, and the first picture
 * once more as `imgUrl`.
 */
const sent = {
  id: 'i1',
  name: 'Kelly',
  brand: '4',
  category: '101',
  attachment: ['a1'],
  price: '38000',
  productImgList: ['/1.jpg', '/2.jpg'],
  imgUrl: '/1.jpg',
}
const offered = { id: 'c1', name: '专柜' }
/**
 * Missing from the channels that the service offers below, so the page knows it only from the
 * item.
 */
const stopped = { id: 'old', name: '代购' }

beforeEach(() => {
  vi.restoreAllMocks()
  useAppStore().category = [
    {
      id: 1,
      name: '箱包',
      children: [
        { id: '101', name: '箱包-手提包', children: [] },
        { id: '102', name: '箱包-单肩包', children: [] },
      ],
    },
  ]
  vi.spyOn(commonService, 'getCategoryList').mockResolvedValue(
    ok({ list: [], common: [{ id: '900', name: '胸针' }] }) as never,
  )
  vi.spyOn(authenticateService, 'getChannelList').mockResolvedValue(ok({ list: [{ ...offered, status: 1 }], total: 1 }))
})
async function open(channel: Named, orderId?: string) {
  const product = { ...bag, channel }
  vi.spyOn(authenticateService, 'getAppraisalDetail').mockResolvedValue(ok({ products: [product] } as AppraisalOrder))
  const answers = vi.fn()
  bus.on('described', answers)
  await openForm(OutProduct, toUrl('', { eventName: 'described', orderId, product }).slice(1), {
    asks: [],
    next: [],
  })
  // The channels load after the page has opened, and a tap before that would find nothing.
  await vi.waitFor(() => expect(row('客户购入渠道')!.textContent).toContain('专柜'))
  return answers
}

test.each([
  ['that is offered', offered, [], offered],
  ['that was tapped away', offered, ['专柜'], undefined],
  ['that has been stopped since', stopped, [], stopped],
])('the item of an order is saved with a channel %s', async (_, channel, taps, chosen) => {
  const save = vi.spyOn(authenticateService, 'updateExternalProduct').mockResolvedValue(ok(null))
  const answers = await open(channel, 'o1')
  for (const name of taps) await tap(name)
  await tap('确认编辑')
  await vi.waitFor(() => expect(answers).toHaveBeenCalled())
  expect(save).toHaveBeenCalledExactlyOnceWith({ ...sent, channel: chosen?.id })
  const { id: _id, ...described } = bag
  // `toStrictEqual` also wants the key `channel` where the channel was tapped away and is
  // undefined.
  expect(answers.mock.calls[0]![0]).toStrictEqual({ ...described, price: '38000', imgUrl: '/1.jpg', channel: chosen })
})

test('a form gets the item as it was described: a price of nothing is refused, a category is called by its second word', async () => {
  const answers = await open(stopped)
  const price = row('客户购入价格')!.querySelector('input')!
  // 0.00 is refused although it isn't empty, while '' further down is accepted as no price.
  type(price, '0.00')
  await tap('确认编辑')
  await vi.waitFor(() => expect(document.body.textContent).toContain('购入价格不可为0'))
  expect(answers).not.toHaveBeenCalled()
  type(price, '')
  row('品类')!.querySelector<HTMLElement>('.picker-layout')!.click()
  // The group comes first, then its category. Names are compared whole, since 箱包 is also the
  // beginning of 箱包-单肩包.
  for (const name of ['箱包', '箱包-单肩包']) {
    await vi.waitFor(() =>
      [...document.querySelectorAll('button')].find(({ textContent }) => textContent.trim() === name)!.click(),
    )
  }
  await tap('确认编辑')
  await vi.waitFor(() => expect(answers).toHaveBeenCalled())
  expect(answers.mock.calls[0]![0]).toMatchObject({
    category: { id: '102', name: '单肩包' },
    channel: stopped,
    price: '',
  })
})
