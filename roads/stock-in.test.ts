import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { unfinishedGoodKey } from '@/configs/storage-keys'
import { seededWorld } from '../sandbox/seed/world'
import type { GoodRecord } from '../src/models/good/record'
import { atTop, back, enterArrival, loseLine, press, row, saved, showsAt, signIn, tap, takePhoto, reads } from './hands'
import { answerTo, askAs, kept, openPhone, openSignedIn, pageOnTop, pass } from './phone'

const HOME = 'pages/tab-pages/home/index'
const EDIT = 'pages/good/edit/edit'
const merchant = seededWorld().merchants[0]!
const [good, other] = merchant.goods.filter(({ status, deleteTime }) => status === 3 && !deleteTime)

const bag = {
  name: 'Chanel 方胖子 手提包',
  source: '客户回收',
  provider: '张婉',
  warehouse: '静安旗舰店仓',
  cost: 10000,
  price: 15000,
}

async function pick(phone: Page, label: string, name: string) {
  await row(phone, label).locator('.picker-layout').tap()
  await pageOnTop(phone).getByText(name).first().tap()
  await atTop(phone, EDIT)
}
/** Records what the phone sends to an operation. */
function sentTo(phone: Page, path: string) {
  const sent: Partial<GoodRecord>[] = []
  phone.on('request', (request) => request.url().endsWith(path) && sent.push(request.postDataJSON()))
  return sent
}

test('from sign-in to a bag in stock: photographed, described while its picture is uploaded, and found in the list', async () => {
  const phone = await openPhone()
  await signIn(phone, 'boss')
  await pageOnTop(phone).getByText('商品入库', { exact: true }).tap()
  await atTop(phone, EDIT)
  const sent = sentTo(phone, '/AddProductInfo')
  let upload = () => {}
  await phone.route('**/storage/upload', (route) => void (upload = () => route.continue()))
  await takePhoto(phone)
  await row(phone, '商品名称').getByRole('textbox').fill('Chanel 方胖子 手提包 小羊皮 2019')
  await pick(phone, '成色', 'SA')
  await row(phone, '品牌').getByText('香奈儿').waitFor()
  await row(phone, '商品来源').getByText('客户回收').tap()
  await press(phone, '立即上架')
  await row(phone, '商品来源方').getByText('请选择商品来源方').waitFor()
  await pick(phone, '商品来源方', '张婉')
  await pick(phone, '存放仓库', '静安旗舰店仓')
  await row(phone, '成本价').getByRole('textbox').fill('10000')
  await row(phone, '销售价').getByRole('textbox').fill('15888.50')
  await row(phone, '销售价').getByText('58.89%').waitFor()

  await reads(phone, '图片上传中，请稍后', () => press(phone, '立即上架'))
  expect(sent).toEqual([])
  upload()
  await row(phone, '商品图片').waitFor()
  await pageOnTop(phone).getByText('智能识图').waitFor()
  await pageOnTop(phone).getByRole('button', { name: '立即上架' }).dblclick()
  await atTop(phone, 'pages/good/success/arrive-success')
  await pageOnTop(phone).getByText('Chanel 方胖子 手提包 小羊皮 2019').waitFor()
  expect(
    await pageOnTop(phone)
      .getByText(/^NO\.\d+$/)
      .count(),
  ).toBe(1)
  expect(sent).toHaveLength(1)
  expect(sent[0]).toMatchObject({
    costPrice: '10000',
    sellPrice: '15888.5',
    productCount: '1',
    status: 3,
    material: ['2'],
    choosable: [{ key: '703', value: '2019' }],
  })

  await press(phone, '返回首页')
  await atTop(phone, HOME)
  await pageOnTop(phone).getByText('商品管理', { exact: true }).tap()
  const newest = pageOnTop(phone).locator('.good-row').first()
  await newest.getByText('Chanel 方胖子 手提包 小羊皮 2019').waitFor()
  await newest.getByText('15888.5').waitFor()
  await newest.tap()
  await atTop(phone, 'pages/good/detail/detail')
})

test('goods on their way are taken in as such, and get their parcel next', async () => {
  const phone = await openSignedIn('boss', `${EDIT}?type=2`)
  await enterArrival(phone, bag)
  const { id } = await saved<{ id: string }>(phone, 'AddProductInfo', () => press(phone, '在途入库'))
  await atTop(phone, 'pages/good/success/way-success')
  expect(await (await askAs(phone))('Product/GetProductDetails', { id })).toMatchObject({ status: 2 })
  await press(phone, '添加物流信息')
  await atTop(phone, 'pages/logistics/edit/goods-logistics')
  await pageOnTop(phone).getByPlaceholder('快递单号').fill('SF1380000055511')
  await saved(phone, 'AddLogisticsInfo', () => press(phone, '保存'))
  for (const act of [() => {}, () => phone.reload()]) {
    await act() // as when an iPhone has dropped the page
    await press(phone, '查看物流信息')
    await pageOnTop(phone, 'pages/logistics/detail/detail').getByText('SF1380000055511').first().waitFor()
    await back(phone)
  }
})

test('the prices of an item in stock are changed one by one, each with its remark', async () => {
  const phone = await openSignedIn('boss', `${EDIT}?id=${good!.id}`)
  await pageOnTop(phone, EDIT).getByText('更多价格').tap()
  const dialog = pageOnTop(phone, 'batch/change-price')
  for (const [at, name] of ['成本价', '销售价', '同行价', '直播价', '专柜价'].entries()) {
    await row(phone, name, EDIT).locator('.vnx-input').tap()
    await dialog.getByRole('textbox', { name }).fill(`${at + 1}000`)
    await dialog.locator('textarea').fill(`${name}有变`)
    await press(phone, '确认修改', 'batch/change-price')
  }
  const sent = sentTo(phone, '/SaveProductInfo')
  await saved(phone, 'SaveProductInfo', () => press(phone, '保存', EDIT))
  expect(sent).toMatchObject([
    {
      costPrice: '1000',
      costMemo: '成本价有变',
      sellPrice: '2000',
      sellMemo: '销售价有变',
      peerPrice: '3000',
      peerMemo: '同行价有变',
      livePrice: '4000',
      liveMemo: '直播价有变',
      shoppePrice: '5000',
      shoppeMemo: '专柜价有变',
    },
  ])
})

test('who saves what somebody else has changed meanwhile is asked whose stays', async () => {
  const path = `${EDIT}?id=${good!.id}`
  const slow = await openSignedIn('boss', path)
  const fast = await openSignedIn('chenhao', path, { sharing: slow })
  const memo = (phone: Page) => row(phone, '备注').getByRole('textbox')
  await memo(slow).fill('客户周六来取')
  await memo(fast).fill('五金有划痕')
  await saved(fast, 'SaveProductInfo', () => press(fast, '保存'))

  await press(slow, '保存')
  await slow.getByText('对方：五金有划痕').waitFor()
  await slow.goBack()
  await memo(slow).fill('五金有划痕，客户周六来取')
  await press(slow, '保存')
  await saved(slow, 'SaveProductInfo', () => tap(slow, '以我的为准'))
})

test('who may not see prices, source and provider leaves them as they are', async () => {
  const prices = async (phone: Page) => {
    await pageOnTop(phone).getByText('更多价格').tap()
    return Promise.all(
      ['商品来源方', '成本价', '销售价', '同行价', '直播价'].map(async (label) =>
        (await row(phone, label).count()) ? row(phone, label).innerText() : undefined,
      ),
    )
  }
  const path = `${EDIT}?id=${other!.id}`
  const boss = await openSignedIn('boss', path)
  const before = await prices(boss)
  expect(before).toEqual(Array(5).fill(expect.any(String)))

  const phone = await openSignedIn('xukai', path, { sharing: boss })
  expect(await prices(phone)).toEqual(Array(5).fill(undefined))
  await row(phone, '养护状态').getByText('已养护').tap()
  await saved(phone, 'SaveProductInfo', () => press(phone, '保存'))

  await boss.reload()
  expect(await prices(boss)).toEqual(before)
  expect(await row(boss, '养护状态').getByRole('radio', { name: '已养护' }).getAttribute('aria-checked')).toBe('true')
})

test('an unfinished item is kept as a draft', async () => {
  const phone = await openSignedIn('boss', HOME)
  await atTop(phone, HOME)
  const open = () => pageOnTop(phone).getByText('商品入库', { exact: true }).tap()
  const choices = () => pageOnTop(phone, EDIT).locator('.picker-layout').allInnerTexts()
  await open()
  await row(phone, '商品名称').getByRole('textbox').fill(good!.name)
  await row(phone, '商品名称').getByRole('textbox').blur() // its category and brand are recognised
  await expect.poll(() => row(phone, '品类').innerText()).not.toContain('请选择')
  const chosen = await choices()
  await press(phone, '返回')
  await phone.getByText('是否保存为草稿？').waitFor()
  await phone.locator('.shell:not(.busy)').waitFor()
  await phone.goBack() // goes back without answering the question
  await atTop(phone, EDIT)
  await press(phone, '返回')
  await press(phone, '确认')
  await atTop(phone, HOME)

  await open()
  await phone.getByText('是否使用草稿？').waitFor()
  await press(phone, '确认')
  await expect.poll(() => row(phone, '商品名称').getByRole('textbox').inputValue()).toBe(good!.name)
  expect(await choices()).toEqual(chosen)

  await press(phone, '返回')
  await press(phone, '确认') // it is the same item
  await atTop(phone, HOME)
  await open()
  await tap(phone, '取消')
  await row(phone, '商品名称').getByRole('textbox').fill('另一件')
  await press(phone, '返回')
  await press(phone, '确认')
  await phone.getByText(/之前保存的草稿会被替换/).waitFor()
})

test('who leaves an item as a draft whose answer got lost hears that it is in stock before he sends it again', async () => {
  const phone = await openSignedIn('boss', HOME)
  const open = () => pageOnTop(phone).getByText('商品入库', { exact: true }).tap()
  await open()
  await enterArrival(phone, bag)
  await loseLine(phone, 'AddProductInfo', () => press(phone, '立即上架'))
  await press(phone, '返回')
  await press(phone, '确认')
  await atTop(phone, HOME)
  await open()
  await press(phone, '确认')
  await press(phone, '立即上架')
  await showsAt(phone, 'modal/confirm', '提交的商品已保存，如需更正请修改原记录')
})

test('on a line that swallows requests a stock-in soon ends without being sent, and can be left', async () => {
  const phone = await openPhone('sandbox', { user: 'boss' })
  await phone.clock.install()
  await phone.goto(`#/${EDIT}?type=1`)
  await enterArrival(phone, bag)
  const sent = sentTo(phone, '/AddProductInfo')
  await phone.route('**/api/**', () => {})
  const isAsked = phone.waitForRequest('**/GetCustomerNameByIds') // whether the provider still has the same account
  await press(phone, '立即上架')
  await isAsked
  await reads(phone, '操作未完成，请重试', () => phone.clock.runFor(31_000))
  expect(sent).toEqual([])
  await press(phone, '返回')
  await phone.getByText('是否保存为草稿？').waitFor()
})

test('an item from a draft is sent with all that was entered', async () => {
  const { id } = merchant.goods.find(({ shopGoodNo }) => shopGoodNo)! // it has a value in each field
  const phone = await openSignedIn('boss', `${EDIT}?copyId=${id}&type=1`)
  /** What the form sends, which the server refuses. */
  async function form() {
    const refusal = { json: { code: 500, msg: '稍后再试' } }
    await phone.route('**/AddProductInfo', (route) => route.fulfill(refusal), { times: 1 })
    await press(phone, '立即上架')
    const [request] = await Promise.all([phone.waitForRequest('**/AddProductInfo'), press(phone, '确认入库')]) // the shop's number is taken
    return request.postDataJSON()
  }
  const entered = await form()
  expect(Object.keys(entered).filter((key) => entered[key] === null || entered[key].length === 0)).toEqual([])
  await press(phone, '返回')
  await press(phone, '确认')
  await phone.goto(`#/${EDIT}?type=1`)
  await press(phone, '确认')
  expect(await form()).toEqual(entered)
})

test('a draft whose item is in stock is not offered by the next start either, though its deletion got lost', async () => {
  const phone = await openSignedIn('boss', HOME)
  const ask = await askAs(phone)
  const draft = JSON.stringify({ name: '昨天的手提包' })
  await ask('Product/AddProductDraft', { status: 1, draft })
  const open = () => pageOnTop(phone, HOME).getByText('商品入库', { exact: true }).tap()
  await open()
  await press(phone, '确认')
  await enterArrival(phone, bag)
  await phone.route('**/AddProductDraft', (route) => route.abort())
  const isLost = phone.waitForEvent('requestfailed', (request) => request.url().endsWith('/AddProductDraft'))
  await press(phone, '立即上架')
  await press(phone, '返回首页', 'good/success/arrive-success')
  await isLost
  await phone.reload()
  await answerTo(phone, 'GetProductDraft', open)
  await pass(phone, 300)
  expect(await phone.getByText('是否使用草稿？').count()).toBe(0)
  expect(await ask('Product/GetProductDraft', { status: 1 })).toBe(draft)
})

test('what was entered when the phone ended the app is offered again, and replaces no draft', async () => {
  const phone = await openSignedIn('boss', HOME)
  const ask = await askAs(phone)
  const draft = JSON.stringify({ name: '昨天的腕表' })
  await ask('Product/AddProductDraft', { status: 1, draft })
  await pageOnTop(phone).getByText('商品入库', { exact: true }).tap()
  await phone.getByText('是否使用草稿？').waitFor()
  await press(phone, '取消')
  await row(phone, '商品名称').getByRole('textbox').fill('拍照时的手提包')
  const place = unfinishedGoodKey(merchant.employees.find(({ userLogin }) => userLogin === 'boss')!.userId, 1)
  await expect.poll(async () => JSON.stringify(await kept(phone, place))).toContain('拍照时的手提包')
  await phone.reload()
  await phone.getByText('是否使用草稿？').waitFor()
  await press(phone, '确认')
  await expect.poll(() => row(phone, '商品名称').getByRole('textbox').inputValue()).toBe('拍照时的手提包')

  await press(phone, '返回')
  await tap(phone, '取消')
  await atTop(phone, HOME)
  await expect.poll(() => kept(phone, place)).toEqual([])
  expect(await ask('Product/GetProductDraft', { status: 1 })).toBe(draft)
})
