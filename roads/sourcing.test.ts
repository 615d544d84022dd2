import type { Page } from 'playwright-core'
import { test } from 'vitest'
import { isFree } from '../sandbox/store/goods'
import { seededWorld } from '../sandbox/seed/world'
import { addPhoto, back, chooseChannel, row, shows, tap, reads } from './hands'
import { openSignedIn, pageOnTop } from './phone'

const merchant = seededWorld().merchants[0]!
const free = merchant.goods.find((good) => isFree(good) && good.productCount === 1 && Number(good.sellPrice) > 5000)!
const wanted = 'Chanel 方胖子 手提包 小羊皮'

const fill = (phone: Page, label: string, text: string) => row(phone, label).getByRole('textbox').fill(text)
async function pick(phone: Page, label: string, name: string | RegExp) {
  await row(phone, label).locator('.picker-layout').tap()
  await pageOnTop(phone).getByText(name).first().tap()
  await row(phone, label).locator('.picker-layout').getByText(name).waitFor()
}

test('what a customer waits for is taken in and held for her; another item is found, and sold', async () => {
  const phone = await openSignedIn('boss', 'pages/find-goods/list/list')
  await tap(phone, '新增')
  await pick(phone, '客户', merchant.customers[3]!.name)
  await fill(phone, '客户预算', '60000')
  await fill(phone, '定金', '1000')
  await fill(phone, '找货周期(天)', '30')
  await addPhoto(phone)
  await fill(phone, '名称', wanted)
  await pick(phone, '成色', /^SA/)
  await row(phone, '品牌').getByText('香奈儿').waitFor()
  await tap(phone, '确认新增', '查看/打印 找货')
  await shows(phone, /找货中未收款剩余：\d+天/)

  await tap(phone, '找到商品')
  await pageOnTop(phone).getByText('新增商品').tap()
  await addPhoto(phone)
  await fill(phone, '商品名称', wanted)
  await pick(phone, '成色', /^SA/)
  await row(phone, '品牌').getByText('香奈儿').waitFor()
  await row(phone, '商品来源').getByText('客户回收').tap()
  await pick(phone, '商品来源方', '张婉')
  await pick(phone, '存放仓库', '静安旗舰店仓')
  await fill(phone, '成本价', '30000')
  await fill(phone, '销售价', '58000')
  await tap(phone, '立即上架')
  await shows(phone, /^找货单详情已找到.*找到商品Chanel.*￥58000\/销售/)

  await pageOnTop(phone).getByRole('link', { name: wanted }).tap()
  await reads(phone, '商品已关联定金找货', () => tap(phone, '去开单', '预订'))
  await back(phone)

  await tap(phone, '重新找货', '确认取消')
  await shows(phone, /^找货单详情找货中/)
  await tap(phone, '找到商品')
  await pageOnTop(phone).getByText('库存商品').tap()
  await pageOnTop(phone).locator('.good-row', { hasText: free.showCode }).tap()
  await shows(phone, new RegExp(`^找货单详情已找到.*${free.showCode}`))
  await tap(phone, '正式开单')
  await pageOnTop(phone)
    .getByText(`¥${Number(free.sellPrice) - 1000}`, { exact: true })
    .first()
    .waitFor()
  await chooseChannel(phone)
  await tap(phone, '确认开单', '查看/打印 销售单')
  await pageOnTop(phone).locator('.row', { hasText: '关联找货单' }).getByText(/^ZH/).tap()
  await shows(phone, /^找货单详情已成交.*关联销售单XS/)
})
