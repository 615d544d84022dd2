import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { nextTick, onMounted } from 'vue'
import { openForAnswer, setTextSize, startPages, tap } from '@/components/testing'
import { StorageTypes } from '@/configs/storage-keys'
import { storage } from '@/device/storage'
import type { ConfigGroup, GoodForm, LoadedGood } from '@/models/good/record'
import { SKU_CHANGE_EVENT, type SkuChange, unlinked } from '@/models/good/sku'
import { b2bService } from '@/services/b2b'
import { commonService } from '@/services/common'
import { customerService } from '@/services/customer'
import { goodService } from '@/services/good'
import { ok } from '@/services/testing'
import { bus, usePage } from '@/shell'
import { useAnswerPage } from '@/shell/testing'
import { useAppStore } from '@/store/app'
import { useUserStore } from '@/store/user'
import { today } from '@/utils/day'
import Edit from './edit.vue'

const year: ConfigGroup = { id: '703', groupName: '年份', groupKey: 'Year', formType: 1, optionList: [], sort: 1 }
const fields: GoodForm = {
  shopGoodNoStatus: 1,
  priceTypeStatus: 1,
  priceList: [],
  list: [year],
  clockList: { apperance: [], material: [], movement: [] },
}
const good = {
  id: '1',
  name: '手提包',
  brand: { id: '3', name: 'Chanel' },
  productCategory: { id: '10001' },
  productNewOrOld: { id: '10002002' },
  productSource: { id: '2', name: '客户回收' },
  productProvider: { id: '7', name: '张婉' },
  wareHouse: { id: '5', name: '静安仓' },
  buyer: { id: '9', name: '安娜' },
  costPrice: 0,
  payAccount: '',
  shopGoodNo: 'A-1',
  choosable: [],
  stockInDate: '2026-12-01',
  imgUrlList: [{ url: '/static/images/no-pic.png', type: 1 }],
  showimgUrlList: [],
  status: 3,
} as Partial<LoadedGood> as LoadedGood

beforeEach(async () => {
  vi.restoreAllMocks()
  vi.spyOn(console, 'warn').mockReturnValue()
  useUserStore().permission.powerList = [
    'products_manage',
    'products_manage_businessstatus',
    'products_manage_costprice_oneself',
    'products_manage_customers_visible_products',
    'products_manage_products_source',
  ]
  useAppStore().dictionary = [
    {
      value: 'ProductNewOrOld',
      option: [
        { id: '10002001', name: 'N-全新' },
        { id: '10002002', name: 'A-轻微使用痕迹' },
      ],
    },
  ]
  vi.spyOn(b2bService, 'getB2BSetting').mockResolvedValue(ok({ syncInformation: 2, defaultUpload: 2, list: [] }))
  vi.spyOn(commonService, 'getCategoryList').mockResolvedValue(ok({ list: [], common: [] }))
  vi.spyOn(goodService, 'getGoodConfigsInEdit').mockResolvedValue(ok(fields))
  vi.spyOn(goodService, 'getGoodEditDetail').mockResolvedValue(ok(good))
  vi.spyOn(goodService, 'getLastInstoreGood').mockResolvedValue(ok(null))
  vi.spyOn(goodService, 'getGoodNoRepeat').mockResolvedValue(ok(false))
  vi.spyOn(goodService, 'getGoodDraft').mockResolvedValue(ok(''))
  vi.spyOn(goodService, 'getGoodListNew').mockResolvedValue(ok({ list: [], total: 0 }))
  const { getStorage, updateStorage } = storage
  copies = undefined
  vi.spyOn(storage, 'getStorage').mockImplementation(async (key) => (key in StorageTypes ? getStorage(key) : copies))
  vi.spyOn(storage, 'updateStorage').mockImplementation(async (key, change) =>
    key in StorageTypes ? updateStorage(key, change) : void (copies = change(copies as never)),
  )
})
/** What the phone has stored of new items. */
let copies: unknown
function leave(draft: object, tab = 'closed') {
  const left = [{ tab, draft: JSON.stringify(draft), former: [] }]
  copies = left
  return left
}

/** A picker page whose user has chosen already. */
const picks = (item: unknown) => ({
  setup() {
    const { answer } = useAnswerPage()
    onMounted(() => void answer(item))
    return () => null
  },
})
/** A question that is answered at once, and whose text is told. */
const answers = (choice: 'confirm' | 'cancel', told: (message: string) => void) => ({
  setup() {
    const { answer } = useAnswerPage()
    told(usePage<{ message: string }>().query.message)
    onMounted(() => void answer(choice))
    return () => null
  },
})
async function openTop(query: string) {
  const shell = await startPages({
    home: { render: () => null },
    edit: Edit,
    'pages/picker-pages/customer': picks({ id: '8', name: '李思敏(0002)' }),
    'pages/picker-pages/warehouse': picks({ id: '6', name: '外滩仓' }),
    'pages/global-pages/customer-account-textarea-page': picks('支付宝 139'),
    'pages/sku/spu': { render: () => null },
    'pages/modal/confirm': { render: () => null },
  })
  await shell.open(`edit?${query}`)
  await flushPromises()
  return shell
}
/** Opens the form and waits for the rows below the window, too. */
async function open(query: string) {
  const shell = await openTop(query)
  await vi.waitFor(() => expect(row('备注')).toBeTruthy())
  return shell
}
const row = (label: string) => document.querySelector<HTMLElement>(`[role=group][aria-label="${label}"]`)!
async function write(label: string, text: string) {
  const field = row(label).querySelector<HTMLInputElement>('input, textarea')!
  field.focus()
  field.value = text
  field.dispatchEvent(new Event('input', { bubbles: true }))
  field.blur()
  await flushPromises()
}

test('a name fills what is empty and replaces nothing but the type', async () => {
  const recognise = vi
    .spyOn(goodService, 'getBrandCategoryInText')
    .mockResolvedValue(
      ok({ brand: { id: '4', name: 'Dior' }, quality: { id: '10002001' }, productType: 1, year: '2019' }),
    )
  vi.mocked(goodService.getGoodEditDetail).mockResolvedValue(ok({ ...good, name: '手提包  黑色 ' }))
  await open('id=1')
  await write('商品名称', '手提包  黑色 ') // only looked at
  expect(recognise).not.toHaveBeenCalled()
  await write('商品名称', 'Dior\n2019\u3000全新\n')
  expect(recognise).toHaveBeenCalledWith({ articleContent: 'Dior 2019 全新' })
  expect([row('品牌').textContent, row('成色').textContent]).toEqual([
    expect.stringContaining('Chanel'),
    expect.stringMatching(/A$/),
  ])
  expect(row('年份').querySelector('input')!.value).toBe('2019')
  expect(row('类型').querySelector('[aria-checked=true]')!.textContent).toContain('现代')
  await tap('中古')
  await write('商品名称', 'Dior 2019 全新')
  expect(row('类型').querySelector('[aria-checked=true]')!.textContent).toContain('中古')
})

test('who enters the name last and saves at once has its brand recognised first', async () => {
  const brand = { id: '4', name: 'Dior' }
  let answer = (_: Awaited<ReturnType<typeof goodService.getBrandCategoryInText>>) => {}
  vi.spyOn(goodService, 'getBrandCategoryInText').mockReturnValue(new Promise((resolve) => (answer = resolve)))
  vi.mocked(goodService.getGoodEditDetail).mockResolvedValue(ok({ ...good, brand: undefined } as unknown as LoadedGood))
  const update = vi.spyOn(goodService, 'updateGood').mockResolvedValue(ok(null))
  await open('id=1')
  await write('商品名称', 'Dior 手提包')
  await tap('保存')
  answer(ok({ brand }))
  await vi.waitFor(() => expect(update).toHaveBeenCalledOnce())
  expect(update.mock.lastCall![0]).toMatchObject({ brandId: brand.id })
})

test('the money goes to who has brought the item', async () => {
  const accounts = vi
    .spyOn(customerService, 'getCustomerAccount')
    .mockImplementation(async ({ ids }) => ok([{ account: `账户${ids[0]}` }]))
  await open('copyId=1')
  await write('成本价', '500')
  expect(row('成本价').textContent).toContain('账户7')
  await write('成本价', '')
  await write('成本价', '600')
  expect(accounts).toHaveBeenCalledOnce() // what stands there may have been written by hand
  row('商品来源方').querySelector<HTMLElement>('.picker-layout')!.click()
  await vi.waitFor(() => expect(row('成本价').textContent).toContain('账户8'))
})

test('an account that was entered before the provider was chosen stays', async () => {
  vi.spyOn(customerService, 'getCustomerAccount').mockResolvedValue(ok([{ account: '账户8' }]))
  await open('type=1')
  await write('成本价', '500')
  await tap('设置打款信息')
  await vi.waitFor(() => expect(row('成本价').textContent).toContain('支付宝 139'))
  row('商品来源方').querySelector<HTMLElement>('.picker-layout')!.click()
  await vi.waitFor(() => expect(row('商品来源方').textContent).toContain('李思敏'))
  await flushPromises()
  expect(row('成本价').textContent).toContain('支付宝 139')
})

test.each([
  ['the former account', '商品来源方', { payAccount: '张婉的账户' }, { productProvider: '8', payAccount: '' }],
  [
    'the provider',
    '设置打款信息',
    { productProvider: { id: '6', name: '周敏' } },
    { productProvider: '6', payAccount: '' },
  ],
])('nobody is paid to the account of another provider if a colleague changes %s', async (_, own, theirs, sent) => {
  const stored = { ...good, costPrice: 500 }
  vi.spyOn(goodService, 'getGoodEditDetail').mockResolvedValue(ok(stored))
  vi.spyOn(customerService, 'getCustomerAccount').mockResolvedValue(ok([]))
  const update = vi.spyOn(goodService, 'updateGood').mockResolvedValue(ok(null))
  await open('id=1')
  if (own === '商品来源方') row(own).querySelector<HTMLElement>('.picker-layout')!.click()
  else await tap(own)
  await vi.waitFor(() => expect(document.body.textContent).toMatch(/李思敏|支付宝 139/))
  vi.spyOn(goodService, 'getGoodEditDetail').mockResolvedValue(ok({ ...stored, ...theirs }))
  await tap('保存')
  await vi.waitFor(() => expect(update).toHaveBeenCalledOnce())
  expect(update.mock.lastCall![0]).toMatchObject(sent)
})

test('if the item is locked while its provider is being changed, the account stays that of the provider, too', async () => {
  const stored = { ...good, costPrice: 500, payAccount: '账户7' }
  vi.spyOn(goodService, 'getGoodEditDetail').mockResolvedValue(ok(stored))
  vi.spyOn(customerService, 'getCustomerAccount').mockResolvedValue(ok([{ account: '账户8' }]))
  const update = vi.spyOn(goodService, 'updateGood').mockResolvedValue(ok(null))
  const shell = await open('id=1')
  row('商品来源方').querySelector<HTMLElement>('.picker-layout')!.click()
  await vi.waitFor(() => expect(row('成本价').textContent).toContain('账户8'))
  vi.spyOn(goodService, 'getGoodEditDetail').mockResolvedValue(ok({ ...stored, lockStatus: 1 }))
  await tap('保存')
  await vi.waitFor(() => expect(shell.top()!.query.message).toContain('商品来源方：张婉\n打款信息：账户7'))
  expect(update).not.toHaveBeenCalled()
  await shell.back()
  await tap('保存')
  await vi.waitFor(() => expect(update).toHaveBeenCalledOnce())
  expect(update.mock.lastCall![0]).toMatchObject({ productProvider: '7', payAccount: '账户7' })
})

test('an item that is sold while its warehouse is being changed still returns to the one that it has left', async () => {
  const update = vi.spyOn(goodService, 'updateGood').mockResolvedValue(ok(null))
  const shell = await open('id=1')
  row('存放仓库').querySelector<HTMLElement>('.picker-layout')!.click()
  await vi.waitFor(() => expect(row('存放仓库').textContent).toContain('外滩仓'))
  vi.spyOn(goodService, 'getGoodEditDetail').mockResolvedValue(ok({ ...good, status: 4 }))
  await tap('保存')
  await vi.waitFor(() => expect(shell.top()!.query.message).toContain('存放仓库：静安仓'))
  expect([update.mock.calls.length, row('存放仓库').textContent]).toEqual([0, expect.stringContaining('静安仓')])
})

test('a draft whose item has come into stock is not offered again, though the server still has it', async () => {
  vi.spyOn(customerService, 'getCustomerAccount').mockResolvedValue(ok([]))
  vi.spyOn(goodService, 'getGoodDraft').mockResolvedValue(ok(JSON.stringify(good)))
  const save = vi.spyOn(goodService, 'saveGoodDraft').mockResolvedValue(ok(null))
  vi.spyOn(goodService, 'addGood').mockResolvedValue(ok({ id: '40', showCode: '600040' }))
  const question = vi.fn()
  const confirm = answers('confirm', question)
  const pages = {
    edit: Edit,
    'pages/modal/confirm': confirm,
    'pages/good/success/arrive-success': { render: () => null },
  }
  await startPages(pages)
  await vi.waitFor(() => expect(row('商品名称').querySelector('input, textarea')).toHaveProperty('value', good.name))
  await write('商品名称', 'Speedy 30 老花')
  await tap('立即上架')
  await vi.waitFor(() => expect(save).toHaveBeenCalledExactlyOnceWith({ draft: '', status: 1 }))

  question.mockClear()
  vi.mocked(goodService.getGoodDraft).mockClear()
  await startPages(pages)
  await vi.waitFor(() => expect(goodService.getGoodDraft).toHaveBeenCalledOnce())
  await flushPromises()
  expect(question).not.toHaveBeenCalled()
})

test('a draft that was continued before the system ended the app replaces the one that it came from', async () => {
  let onServer = JSON.stringify({ ...good, name: '待补' })
  vi.spyOn(goodService, 'getGoodDraft').mockImplementation(async () => ok(onServer))
  const save = vi
    .spyOn(goodService, 'saveGoodDraft')
    .mockImplementation(async ({ draft }) => ((onServer = draft), ok(null)))
  const pages = { edit: Edit, 'pages/modal/confirm': picks('confirm') }
  const name = () => row('商品名称').querySelector<HTMLInputElement>('input, textarea')!
  await startPages(pages)
  await vi.waitFor(() => expect(name().value).toBe('待补'))
  await write('商品名称', 'Speedy 30')
  await vi.waitFor(() => expect(copies).toHaveLength(1))

  await startPages(pages)
  await vi.waitFor(() => expect(name().value).toBe('Speedy 30'))
  await vi.waitFor(() => expect(save).toHaveBeenCalledOnce())
  expect(JSON.parse(onServer)).toHaveProperty('name', 'Speedy 30')
})

test('once its item is in stock the draft that it came from is deleted, too, which could not be replaced before', async () => {
  vi.spyOn(console, 'error').mockReturnValueOnce()
  vi.spyOn(customerService, 'getCustomerAccount').mockResolvedValue(ok([]))
  const [before, since] = ['待补', 'Speedy 30'].map((name) => JSON.stringify({ ...good, name })) as [string, string]
  copies = [{ tab: 'closed', draft: since, former: [before] }]
  let onServer = before
  vi.spyOn(goodService, 'getGoodDraft').mockImplementation(async () => ok(onServer))
  vi.spyOn(goodService, 'saveGoodDraft')
    .mockImplementation(async ({ draft }) => ((onServer = draft), ok(null)))
    .mockRejectedValueOnce(new Error('no network'))
  vi.spyOn(goodService, 'addGood').mockResolvedValue(ok({ id: '40', showCode: '600040' }))
  await startPages({
    edit: Edit,
    'pages/modal/confirm': picks('confirm'),
    'pages/good/success/arrive-success': { render: () => null },
  })
  await vi.waitFor(() => expect(row('商品名称').querySelector('input, textarea')).toHaveProperty('value', 'Speedy 30'))
  await tap('立即上架')
  await vi.waitFor(() => expect(onServer).toBe(''))
})

test.each([
  ['another open tab is entering is not offered', true],
  ['a closed one has left is offered', false],
])('while other goods are taken in nothing is lost: what %s', async (_, isOpen) => {
  let close = () => {}
  const closing = new Promise<void>((resolve) => (close = resolve))
  const held = isOpen && navigator.locks.request('other', () => closing)
  const [copy] = leave({ name: '手镯' }, 'other')
  const add = vi.spyOn(goodService, 'addGood').mockResolvedValue(ok({ id: '40', showCode: '600040' }))
  await open('copyId=1&createType=2')
  await write('商品名称', 'Speedy 30')
  await vi.waitFor(() => expect(copies).toHaveLength(2))
  await tap('立即上架')
  await vi.waitFor(() => expect(add).toHaveBeenCalledOnce())
  await vi.waitFor(() => expect(copies).toEqual([copy]))

  const shell = await open('type=1')
  await vi.waitFor(() => expect(goodService.getGoodDraft).toHaveBeenCalled())
  await flushPromises()
  await vi.waitFor(() => expect(shell.top()!.route.path).toBe(isOpen ? 'edit' : 'pages/modal/confirm'))
  close()
  await held
})

test.each([
  ['without its former versions', { tab: 'closed', draft: '{"name":"手镯"}' }, 'pages/modal/confirm'],
  ['as no draft of an item', { tab: 'closed', draft: '5', former: [] }, 'edit'],
])('beside something unreadable, a draft that an older build has stored %s opens %s', async (_, copy, page) => {
  copies = [null, copy]
  const shell = await open('type=1')
  await flushPromises()
  await vi.waitFor(() => expect(shell.top()!.route.path).toBe(page))
  await write('备注', '新')
  await vi.waitFor(() => expect(copies).toMatchObject([{ draft: expect.stringContaining('新') }]))
})

test('an item waits for the account that its money goes to', async () => {
  let answer = (_: object) => {}
  vi.spyOn(customerService, 'getCustomerAccount').mockReturnValue(new Promise((resolve) => (answer = resolve as never)))
  const add = vi.spyOn(goodService, 'addGood').mockResolvedValue(ok({ id: '2', showCode: '600002' }))
  await open('copyId=1&createType=2')
  await write('成本价', '500')
  await tap('立即上架')
  expect(add).not.toHaveBeenCalled()
  answer(ok([{ account: '账户7' }]))
  await vi.waitFor(() =>
    expect(add).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ costPrice: '500', payAccount: '账户7' })),
  )
})

test.each([
  ['a colleague has just corrected', async () => ok([{ account: '账户7' }]), '账户7'],
  ["didn't come before, for want of reception", () => Promise.reject(new Error('none')), ''],
])('the money for an item goes to the account that %s', async (_, before, shown) => {
  vi.spyOn(console, 'error').mockReturnValueOnce()
  const accounts = vi.spyOn(customerService, 'getCustomerAccount').mockReset().mockImplementation(before)
  const add = vi.spyOn(goodService, 'addGood').mockResolvedValue(ok({ id: '2', showCode: '600002' }))
  const shell = await open('copyId=1&createType=2')
  await write('成本价', '500')
  await vi.waitFor(() => expect(accounts).toHaveBeenCalledTimes(shown ? 1 : 2))
  await vi.waitFor(() => expect(row('成本价').textContent).toContain(shown))
  accounts.mockResolvedValue(ok([{ account: '账户9' }]))
  await tap('立即上架')
  await vi.waitFor(() => expect(shell.top()!.query.message).toContain('客户收款账户已更新'))
  expect(add).not.toHaveBeenCalled()
  await shell.back()
  await tap('立即上架')
  await vi.waitFor(() => expect(add).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ payAccount: '账户9' })))
})

test.each([
  ['no answer came: else peers would see what the shop keeps to itself', () => Promise.reject(new Error('none')), 2, 0],
  ['the shop has none', async () => ok(null), 1, 1],
])("the marketplace's setting is asked for again only if %s", async (_, first, requests, isB2BSync) => {
  useUserStore().permission.powerList.push('other_b2b')
  const setting = vi.mocked(b2bService.getB2BSetting).mockClear().mockImplementationOnce(first)
  vi.spyOn(console, 'error').mockReturnValue()
  const add = vi.spyOn(goodService, 'addGood').mockResolvedValue(ok({ id: '2', showCode: '600002' }))
  await open('copyId=1&createType=2')
  await vi.waitFor(() => expect(setting).toHaveBeenCalled())
  await tap('立即上架')
  await vi.waitFor(() => expect(add).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ isB2BSync })))
  expect(setting).toHaveBeenCalledTimes(requests)
})

test('the largest texts leave an amount its room, and nothing that appears above moves the row in use', async () => {
  setTextSize()
  useUserStore().permission.powerList.push('products_manage_sellprice')
  await open('type=1')
  await write('成本价', '100')
  await write('销售价', '1234567.89')
  const amount = row('销售价').querySelector('input')!
  expect(amount.scrollWidth).toBeLessThanOrEqual(amount.clientWidth + 1) // one is rounded up, the other down

  const name = row('商品名称')
  const place = () => Math.round(name.getBoundingClientRect().top)
  const before = place()
  name.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }))
  document.querySelector('[role=form]')!.insertAdjacentHTML('afterbegin', '<p style="height: 150px">')
  await vi.waitFor(() => expect(place()).toBe(before))
})

test.each([
  ['A-1', 0],
  ['A-1 ', 0],
  ['A-2', 1],
])('a shop number is compared with those of other items once it is new: %s', async (number, questions) => {
  const repeated = vi.spyOn(goodService, 'getGoodNoRepeat').mockResolvedValue(ok(true))
  const update = vi.spyOn(goodService, 'updateGood').mockResolvedValue(ok(null))
  const shell = await open('id=1')
  await write('店铺货编', number)
  await tap('保存')
  expect(repeated).toHaveBeenCalledTimes(questions)
  expect(update).toHaveBeenCalledTimes(1 - questions)
  if (!questions) return
  await vi.waitFor(() => expect(shell.top()!.query.title).toBe('店铺货编重复'))
  await shell.back()
  expect(update).not.toHaveBeenCalled()
})

test('pieces are whole numbers, and only new goods come in several', async () => {
  vi.spyOn(goodService, 'getGoodEditDetail').mockResolvedValue(ok({ ...good, productCount: 3 }))
  const add = vi.spyOn(goodService, 'addGood').mockResolvedValue(ok({ id: '2', showCode: '600002' }))
  await open('copyId=1&createType=2')
  expect(row('商品数量').querySelector('input')).toBeNull()
  expect(row('商品数量').querySelector('.text')!.textContent).toBe('1')
  row('成色').querySelector<HTMLElement>('.picker-layout')!.click()
  await flushPromises()
  document.querySelector<HTMLElement>('[role=option]')!.click()
  await flushPromises()
  for (const wrong of ['0', '1.5']) {
    await write('商品数量', wrong)
    await tap('立即上架')
    expect(row('商品数量').textContent).toContain('请输入大于 0 的整数')
  }
  await write('商品数量', '2')
  expect(row('店铺货编')).toBeNull()
  row('成色').querySelector<HTMLElement>('.picker-layout')!.click() // a look at the conditions changes nothing
  await tap('取消')
  await tap('立即上架')
  await vi.waitFor(() =>
    expect(add).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ productCount: '2', shopGoodNo: undefined })),
  )
})

test('a copy comes in today, and nobody has appraised or maintained it yet', async () => {
  const people = [{ id: '9', name: '安娜' }]
  vi.spyOn(goodService, 'getGoodEditDetail').mockResolvedValue(
    ok({ ...good, arrivalDate: '2026-12-01', identifier: people, maintainer: people, maintainStatus: 1 }),
  )
  const add = vi.spyOn(goodService, 'addGood').mockResolvedValue(ok({ id: '2', showCode: '600002' }))
  await open('copyId=1&createType=2')
  await tap('立即上架')
  await vi.waitFor(() => expect(add).toHaveBeenCalledOnce())
  expect(add.mock.lastCall![0]).toMatchObject({
    arrivalDate: today(),
    stockInDate: today(),
    identifierIds: undefined,
    maintainerIds: undefined,
    maintainStatus: 2,
  })
})

test.each([
  ['as it is', 'copyId=1&createType=2', false, true],
  ['of another bag', 'copyId=1&createType=2', true, false],
  ['edited', 'id=1', true, true],
])('who may not see the pictures for outsiders, on an item %s', async (_, query, removesOne, keeps) => {
  const [first, second, outside] = ['1', '2', '3'].map((at) => ({ url: `/static/images/no-pic.png?${at}`, type: 1 }))
  const stored = { ...good, imgUrlList: [first, second], showimgUrlList: [outside] } as LoadedGood
  vi.spyOn(goodService, 'getGoodEditDetail').mockResolvedValue(ok(stored))
  const save = vi.spyOn(goodService, query === 'id=1' ? 'updateGood' : 'addGood').mockResolvedValue(ok(null as never))
  await open(query)
  if (removesOne) document.querySelector<HTMLElement>('[aria-label^=删除]')!.click()
  await tap(query === 'id=1' ? '保存' : '立即上架')
  await vi.waitFor(() => expect(save).toHaveBeenCalledOnce())
  expect(save.mock.lastCall![0]).toMatchObject({
    imgUrlList: removesOne ? [second] : [first, second],
    showimgUrlList: keeps ? [outside] : [],
  })
})

test('an item in stock keeps its pieces when its condition changes, and so gets no number for a single one', async () => {
  vi.spyOn(goodService, 'getGoodEditDetail').mockResolvedValue(ok({ ...good, productCount: 3 }))
  await open('id=1')
  row('成色').querySelector<HTMLElement>('.picker-layout')!.click()
  await flushPromises()
  document.querySelector<HTMLElement>('[role=option]')!.click()
  await flushPromises()
  expect(row('成色').textContent).toContain('全新')
  expect(row('店铺货编')).toBeNull()
})

test('a page that opens the form for an answer gets the new item, and is in front again', async () => {
  vi.spyOn(goodService, 'addGood').mockResolvedValue(ok({ id: '2', showCode: '600002' }))
  const shell = await startPages({ wish: { render: () => null }, edit: Edit })
  const answer = openForAnswer('edit', { copyId: '1' })
  await vi.waitUntil(() => row('品牌'))
  await flushPromises()
  await tap('立即上架')
  expect(await answer).toEqual({ id: '2', showCode: '600002' })
  await vi.waitFor(() => expect(shell.state.stack).toHaveLength(1), 3000)
})

test('a new item that is being saved is neither left nor kept as a draft: it would be entered twice', async () => {
  const add = vi.spyOn(goodService, 'addGood').mockReturnValue(new Promise(() => {}))
  const shell = await open('copyId=1')
  await tap('立即上架')
  await vi.waitFor(() => expect(add).toHaveBeenCalledOnce())
  document.querySelector<HTMLElement>('[aria-label="返回"]')!.click()
  await flushPromises()
  expect(shell.state.stack.map(({ route }) => route.path)).toEqual(['home', 'edit'])
  expect(document.querySelector('.vnx-bottom-inset button:enabled')).toBeNull()
})

test('what the last item had does not replace what the user has chosen meanwhile', async () => {
  let answer = (_: object) => {}
  vi.spyOn(goodService, 'getLastInstoreGood').mockReturnValue(new Promise((resolve) => (answer = resolve as never)))
  await open('type=1')
  row('商品来源方').querySelector<HTMLElement>('.picker-layout')!.click()
  await vi.waitFor(() => expect(row('商品来源方').textContent).toContain('李思敏'))
  answer(ok({ wareHouse: { id: '5', name: '静安仓' }, productProvider: { id: '7', name: '张婉', codeName: '0003' } }))
  await vi.waitFor(() => expect(row('存放仓库').textContent).toContain('静安仓'))
  expect(row('商品来源方').textContent).toContain('李思敏')
})

test('new goods whose number was entered stay new, whatever the last item was', async () => {
  let answer = (_: object) => {}
  vi.spyOn(goodService, 'getLastInstoreGood').mockReturnValue(new Promise((resolve) => (answer = resolve as never)))
  await open(`type=1&official=${encodeURIComponent('~{"name":"Kelly","productNewOrOld":"10002001"}')}`)
  await write('商品数量', '5')
  answer(ok({ productNewOrOld: { id: '10002002' }, wareHouse: { id: '5', name: '静安仓' } }))
  await vi.waitFor(() => expect(row('存放仓库').textContent).toContain('静安仓'))
  expect(row('成色').textContent).toMatch(/N$/)
})

test("the last item's provider gets his account even if the cost was entered before he came", async () => {
  let answer = (_: object) => {}
  vi.spyOn(goodService, 'getLastInstoreGood').mockReturnValue(new Promise((resolve) => (answer = resolve as never)))
  vi.spyOn(customerService, 'getCustomerAccount').mockResolvedValue(ok([{ account: '账户7' }]))
  await open('type=1')
  await write('成本价', '500')
  answer(ok({ productProvider: { id: '7', name: '张婉', codeName: '0003' } }))
  await vi.waitFor(() => expect(row('成本价').textContent).toContain('账户7'))
})

test('what the phone has kept is offered without reception, and the last item replaces nothing of it', async () => {
  let answer = (_: object) => {}
  vi.spyOn(goodService, 'getLastInstoreGood').mockReturnValue(new Promise((resolve) => (answer = resolve as never)))
  vi.spyOn(goodService, 'saveGoodDraft').mockRejectedValue(new Error('no reception'))
  leave({ productProvider: { id: '8', name: '李思敏' } })
  vi.spyOn(console, 'error').mockReturnValue()
  await startPages({ edit: Edit, 'pages/modal/confirm': picks('confirm') })
  await vi.waitFor(() => expect(row('商品来源方').textContent).toContain('李思敏'))
  answer(ok({ wareHouse: { id: '5', name: '静安仓' }, productProvider: { id: '7', name: '张婉', codeName: '0003' } }))
  await vi.waitFor(() => expect(row('存放仓库').textContent).toContain('静安仓'))
  expect(row('商品来源方').textContent).toContain('李思敏')
})

test('a draft that comes late replaces what was entered meanwhile, of which the user is warned', async () => {
  let answer = (_: object) => {}
  vi.spyOn(goodService, 'getGoodDraft').mockReturnValue(new Promise((resolve) => (answer = resolve as never)))
  const question = vi.fn()
  await startPages({ edit: Edit, 'pages/modal/confirm': answers('confirm', question) })
  await vi.waitFor(() => expect(goodService.getGoodDraft).toHaveBeenCalledOnce())
  await write('商品名称', '手提包')
  await write('专柜价', '9000')
  answer(ok(JSON.stringify({ name: '腕表' })))
  await vi.waitFor(() => expect(question).toHaveBeenCalledWith('是否使用草稿？已填写的内容会被替换'))
  const value = (label: string) => row(label).querySelector<HTMLInputElement>('input, textarea')!.value
  await vi.waitFor(() => expect(['商品名称', '专柜价'].map(value)).toEqual(['腕表', '']))
})

test('official texts fill the rows as far as an item may have them', async () => {
  const text = '小羊皮'.repeat(100)
  await open(
    `type=1&official=${encodeURIComponent(`~${JSON.stringify({ name: text, color: text, articleContent: text })}`)}`,
  )
  const written = ['商品名称', '商品颜色', '朋友圈文案', '尺寸'].map(
    (label) => row(label).querySelector<HTMLInputElement>('input, textarea')!.value.length,
  )
  expect(written).toEqual([50, 30, 240, 0])
})

test('where a colleague has changed the same price or field of the merchant, the question names it with both values', async () => {
  useUserStore().permission.powerList.push('products_manage_otherprice')
  const ownPrice = { id: '801', groupName: '会员价' }
  vi.spyOn(goodService, 'getGoodConfigsInEdit').mockResolvedValue(ok({ ...fields, priceList: [ownPrice] }))
  const shell = await open('id=1')
  await write('会员价', '700')
  await write('年份', '2018')
  vi.spyOn(goodService, 'getGoodEditDetail').mockResolvedValue(
    ok({ ...good, priceList: [{ key: '801', value: 900 }], choosable: [{ key: '703', value: '2019' }] }),
  )
  await tap('保存')
  await vi.waitFor(() => expect(shell.top()!.query.title).toBe('内容已被修改'))
  expect(String(shell.top()!.query.message).split('\n').slice(1)).toEqual([
    ...['会员价', '对方：900', '您：700'],
    ...['年份', '对方：2019', '您：2018'],
  ])
})

test('without the fields of the merchant nothing can be saved', async () => {
  vi.spyOn(goodService, 'getGoodConfigsInEdit').mockResolvedValueOnce({ code: 500, msg: '', data: null as never })
  const buttons = () =>
    [...document.querySelectorAll<HTMLButtonElement>('.vnx-bottom-inset button')].map(({ textContent, disabled }) => [
      textContent.trim(),
      disabled,
    ])
  await open('id=1')
  expect(buttons()).toEqual([['重新加载', false]])
  await tap('重新加载')
  expect(buttons()).toEqual([['保存', false]])
})

test.each([
  ['its name', () => write('商品名称', '手提包 2'), '手提包 2'],
  [
    'whether peers see it',
    async () => row('商品同步VornexB2B').querySelector<HTMLElement>('[role=switch]')!.click(),
    undefined,
  ],
])('lists are told what has changed, or ask the server who shows the item now: %s', async (_, change, name) => {
  useUserStore().permission.powerList.push('other_b2b')
  vi.spyOn(b2bService, 'getB2BSetting').mockResolvedValue(ok({ syncInformation: 1, defaultUpload: 1, list: [] }))
  vi.spyOn(goodService, 'getGoodEditDetail').mockResolvedValue(ok({ ...good, isB2BSync: 1 }))
  const update = vi.spyOn(goodService, 'updateGood').mockResolvedValue(ok(null))
  await open('id=1')
  await change()
  await tap('保存')
  await vi.waitFor(() => expect(update).toHaveBeenCalledOnce())
  const newValues = update.mock.lastCall![1]!
  expect(newValues(null)?.detail.item!.name).toBe(name)
})

test('who saves before the rows below the window are drawn has them checked, too', async () => {
  vi.spyOn(window, 'requestAnimationFrame').mockReturnValue(0)
  const withoutBuyer = { ...good, buyer: undefined } as Partial<LoadedGood> as LoadedGood
  vi.spyOn(goodService, 'getGoodEditDetail').mockResolvedValue(ok(withoutBuyer))
  const update = vi.spyOn(goodService, 'updateGood')
  await openTop('id=1')
  expect(row('买手')).toBeNull()
  await tap('保存')
  await vi.waitFor(() => expect(row('买手').textContent).toContain('请选择买手'))
  expect(update).not.toHaveBeenCalled()
})

test('what a style has filled in goes with it, unless the user has changed it', async () => {
  await open('type=1')
  const value = (label: string) => row(label).querySelector<HTMLInputElement>('input, textarea')!.value
  const choose = (style: SkuChange) => (bus.emit(SKU_CHANGE_EVENT, { fillType: 2, ...style }), nextTick())
  await choose({ name: 'Classic  Flap ', shoppePrice: '81800', color: '黑色', skuShare: '/static/images/no-pic.png?1' })
  await write('商品名称', value('商品名称')) // only looked at
  await choose({ name: 'Datejust', shoppePrice: '72500', skuShare: '/static/images/no-pic.png?2' })
  expect(['商品名称', '专柜价', '商品颜色'].map(value)).toEqual(['Datejust', '72500', ''])
  const pictures = () => document.querySelectorAll('[aria-label^=删除图片]').length
  expect(pictures()).toBe(1)
  await write('商品名称', 'Datejust 36')
  await write('商品颜色', '蓝色')
  await choose({ name: 'Submariner' })
  expect(['商品名称', '专柜价', '商品颜色'].map(value)).toEqual(['Datejust 36', '', '蓝色'])
  expect(pictures()).toBe(0)
})

test('an item from the official prices whose style is changed, and changed back, keeps nothing of the other one', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  useUserStore().permission.powerList.push('products_manage_editimg')
  const official = {
    name: 'Classic Flap 小号 米白',
    color: '米白',
    materialDescription: '羊皮',
    articleContent: '小号，经典款式',
    pictures: ['/static/images/no-pic.png?1'],
    sku: { id: 'V1', name: 'Classic Flap 小号 米白', type: 1 },
  }
  await open(`type=1&official=${encodeURIComponent(`~${JSON.stringify(official)}`)}`)
  const text = (label: string) => row(label).querySelector<HTMLInputElement>('input, textarea')!.value
  const pictures = () => document.querySelectorAll('[aria-label^=删除图片]').length
  const choose = (name: string, texts?: Partial<SkuChange>) => (
    bus.emit(SKU_CHANGE_EVENT, { fillType: 2, sku: { id: 'A1', name, type: 1 }, name, ...texts }),
    nextTick()
  )
  await choose(official.name)
  expect([text('朋友圈文案'), pictures()]).toEqual(['小号，经典款式', 1])
  await choose('Classic Flap 中号 黑色', { articleContent: '中号，容量大', materialDescription: '荔枝皮' })
  expect(['商品名称', '商品颜色', '朋友圈文案'].map(text)).toEqual(['Classic Flap 中号 黑色', '', '中号，容量大'])
  expect(pictures()).toBe(0)
  // The form for a new item has no row for the material's description.
  const isStored = (material: string) => vi.waitFor(() => expect(JSON.stringify(copies)).toContain(material))
  await isStored('荔枝皮')

  await choose(official.name)
  expect(['商品名称', '商品颜色', '朋友圈文案'].map(text)).toEqual([official.name, '米白', '小号，经典款式'])
  expect(pictures()).toBe(1)
  await isStored('羊皮')
})

test('a style that is taken off takes away what it has brought, and nothing that the user has entered', async () => {
  await open('type=1')
  const value = (label: string) => row(label).querySelector<HTMLInputElement>('input, textarea')!.value
  const facts = () => ['商品名称', '专柜价', '商品颜色', '尺寸'].map(value)
  await write('商品颜色', '蓝色')
  const style = { name: 'Classic Flap', shoppePrice: '81800', color: '黑色', dimension: '25cm' }
  bus.emit(SKU_CHANGE_EVENT, { ...style, fillType: 2, sku: { id: 'V1', name: 'Classic Flap', type: 1 } })
  await nextTick()
  expect(facts()).toEqual(['Classic Flap', '81800', '黑色', '25cm'])
  await write('尺寸', '26cm')
  bus.emit(SKU_CHANGE_EVENT, unlinked)
  await nextTick()
  expect(facts()).toEqual(['', '', '蓝色', '26cm'])
  expect(row('款式(SKU)').textContent).toContain('请选择')
})

test.each(['id=1', 'copyId=1', 'type=1'])(
  'a style that %s has come with takes its facts along, because nobody knows what was there before',
  async (query) => {
    const sku = { id: 'V1', name: 'Classic Flap', type: 2, imgUrl: '' }
    const stored = { ...good, sku, productType: 1, shoppePrice: 81800, color: '黑色', dimension: '25cm' }
    vi.mocked(goodService.getGoodEditDetail).mockResolvedValue(ok(stored))
    vi.mocked(goodService.getGoodDraft).mockResolvedValue(ok(JSON.stringify(stored)))
    const shell = await startPages({
      home: { render: () => null },
      edit: Edit,
      'pages/modal/confirm': picks('confirm'), // the draft
    })
    await shell.open(`edit?${query}`)
    await vi.waitFor(() => expect(row('款式(SKU)').textContent).toContain(sku.name))
    await write('尺寸', '26cm')
    // He corrects the style, and takes it off then.
    bus.emit(SKU_CHANGE_EVENT, { fillType: 2, sku: { ...sku, id: 'V2' }, brandId: { id: '4', name: 'Dior' } })
    await vi.waitFor(() => expect(row('品牌').textContent).toContain('Dior'))
    bus.emit(SKU_CHANGE_EVENT, unlinked)
    await nextTick()
    for (const label of ['款式(SKU)', '品牌', '品类']) expect(row(label).textContent).toContain('请选择')
    expect(row('类型').querySelector('[aria-checked=true]')!.textContent).toContain('中古')
    const text = (label: string) => row(label).querySelector<HTMLInputElement>('input, textarea')?.value ?? ''
    expect(['商品名称', '专柜价', '商品颜色', '尺寸'].map(text)).toEqual([good.name, '', '', '26cm'])
    expect(row('专柜价').textContent).not.toContain('81800')
  },
)

test("the styles of a watch are looked for among its brand's watches", async () => {
  vi.mocked(goodService.getGoodEditDetail).mockResolvedValue(ok({ ...good, parentCategoryId: '4' }))
  const shell = await open('id=1')
  row('款式(SKU)').querySelector<HTMLElement>('.picker-layout')!.click()
  await vi.waitFor(() => expect(shell.top()!.query.brandId).toBe('watch-3'))
})
