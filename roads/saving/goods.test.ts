import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { isInUse } from '@/models/in-use'
import { seededWorld } from '../../sandbox/seed/world'
import { refundState } from '../../sandbox/store/money'
import { addPhoto, agree, enterArrival, open, press, row, saved, showsAt, tapAt } from '../hands'
import { askAs, openSignedIn, pageOnTop } from '../phone'
import { type Change, keepsBoth, makesOnce, newPayment } from './saving'

const merchant = seededWorld().merchants[0]!
const good = merchant.goods.find(({ showimgUrlList }) => showimgUrlList.length)!
const costly = merchant.goods.find(({ otherCosts }) => otherCosts.length)!
const unpaid = costly.otherCosts.find(({ type, payment }) => type === 1 && refundState(payment) === 1)!
const [, ...tags] = merchant.entries.goodTags.filter(isInUse)
const [one, other] = tags.filter(({ id }) => !good.tagList.includes(id))

/** Adds a photo, after which the form has `count` of them. */
const newPhoto = (count: number): Change => ({
  make: (phone) => addPhoto(phone),
  shown: (phone) =>
    pageOnTop(phone, 'out-picture')
      .locator('.upload-list img')
      .nth(count - 1),
})
const chosenTag = (name: string): Change => {
  const tagRow = (phone: Page, pressed: boolean) =>
    pageOnTop(phone, 'good-label').getByRole('button', { name: new RegExp(`^${name}`), pressed })
  return { make: (phone) => tagRow(phone, false).tap(), shown: (phone) => tagRow(phone, true) }
}

keepsBoth([
  {
    operation: 'SaveProductInfo',
    page: 'good/edit/edit',
    query: { id: good.id },
    one: ['备注', '五金有划痕'],
    other: ['商品颜色', '奶油白'],
  },
  {
    operation: 'SaveProductTags',
    page: 'good/detail/components/good-label',
    query: { id: good.id },
    given: { value: merchant.entries.goodTags.filter(({ id }) => good.tagList.includes(id)) },
    button: '确认',
    one: chosenTag(one!.name),
    other: chosenTag(other!.name),
    changes: [one, other].map((tag) => `tagList with ${tag!.id}`),
  },
  {
    operation: 'SaveShowimgUrl',
    page: 'good/edit/out-picture',
    query: { id: good.id, type: 1 },
    one: newPhoto(good.showimgUrlList.length + 1),
    other: newPhoto(good.showimgUrlList.length + 2),
    changes: [1, 2].map((at) => expect.stringContaining(`showimgUrlList.${at}: {`)),
  },
  {
    operation: 'SaveOtherCostInfo',
    page: 'good/other-cost/edit',
    query: { id: unpaid.id },
    one: ['0.00', '66'],
    other: ['备注', '顺丰到付'],
    changes: [newPayment],
  },
  {
    operation: 'SaveProductTagInfo',
    page: 'tag/tag-edit',
    query: { item: { id: merchant.tagGroups[0]!.tagIds[0]! } },
    one: ['名称', '本周新到'],
    other: {
      make: (phone) => row(phone, '启用此标签').getByRole('switch').tap(),
      shown: (phone) => row(phone, '启用此标签').getByRole('switch', { checked: false }),
    },
    changes: ['status: 2'],
  },
  {
    operation: 'SaveProductOverdueInfo',
    page: 'good/exceed/exceed-set',
    button: '保存配置',
    one: ['新品囤货 (天)', '45'],
    other: ['客户回收 (天)', '75'],
  },
])

const bag = {
  name: 'Chanel 方胖子 手提包',
  source: '客户回收',
  provider: '张婉',
  warehouse: '静安旗舰店仓',
  cost: 9000,
  price: 12000,
}
makesOnce([
  {
    operation: 'AddProductInfo',
    page: 'good/edit/edit',
    button: '立即上架',
    fill: (phone) => enterArrival(phone, bag),
  },
  {
    operation: 'AddOtherCostInfo',
    page: 'good/other-cost/edit',
    query: { productId: good.id },
    async fill(phone) {
      await pageOnTop(phone, 'good/other-cost/edit').getByPlaceholder('0.00').fill('12.5')
      await press(phone, '快递费', 'good/other-cost/edit')
    },
  },
])

test('a price that a colleague has changed meanwhile is asked about, and what only one changed stays', async () => {
  const [item, batch, dialog] = ['good/detail/detail', 'good/batch/batch-price', 'batch/change-price']
  const phone = await openSignedIn('boss', `pages/${batch}`)
  const ask = await askAs(phone)
  const first = pageOnTop(phone, batch).locator('.good-row').first()
  const shown = await first.innerText()
  const { id, name } = merchant.goods.find(({ showCode }) => shown.includes(showCode))!
  const priceNow = async () => (await ask('Product/GetProductDetails', { id })).priceInfo
  const sellAt = (price: string) => ask('Product/SavePriceInfo', [{ id, priceType: 1, price, remark: '' }])
  async function enter(price: string, kind = '销售价') {
    await pageOnTop(phone, dialog).getByRole('textbox', { name: kind }).fill(price)
    await tapAt(phone, dialog, '确认修改')
  }
  const isAsked = (theirs: string, mine: string) =>
    showsAt(phone, 'modal/confirm', `${name}销售价对方：¥${theirs}您：¥${mine}`.replace(/\s/g, ''))

  await sellAt('7200')
  await first.getByRole('button', { name: '修改销售价' }).tap()
  await enter('7100')
  await isAsked('7200', '7100')
  await saved(phone, 'SavePriceInfo', () => agree(phone, '以我的为准'))
  expect(await priceNow()).toMatchObject({ sellPrice: '7100' })

  await open(phone, item, { id })
  await press(phone, '快捷改价', item)
  for (const [kind, price] of [
    ['销售价', '7300'],
    ['同行价', '6100'],
  ] as const) {
    await press(phone, `修改${kind}`, item)
    await enter(price, kind)
  }
  await sellAt('7400')
  await press(phone, '保存', item)
  await isAsked('7400', '7300')
  await saved(phone, 'SavePriceInfo', () => agree(phone, '保留对方的'))
  expect(await priceNow()).toMatchObject({ sellPrice: '7400', peerPrice: '6100' })
})
