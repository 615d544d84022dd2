import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { onMounted } from 'vue'
import { startPages } from '@/components/testing'
import { useRefreshEvent } from '@/hooks/refresh-event'
import type { CustomerEditView, Customers } from '@/models/customer/record'
import { edits } from '@/services/changes'
import { customerService } from '@/services/customer'
import { orgService } from '@/services/organisation'
import { ok } from '@/services/testing'
import { usePage } from '@/shell'
import { useAnswerPage } from '@/shell/testing'
import { useUserStore } from '@/store/user'
import Edit from './edit.vue'

const shopsOf: Record<string, string[]> = { anna: ['s1', 's2'], bo: ['s3'], cai: [], dan: ['s2', 's3'] }
const customer: CustomerEditView = {
  id: 'c1',
  name: '张婉',
  codeName: '0001',
  mobile: '13912345678',
  wechat: 'wan',
  account: '招商银行',
  customerType: 1,
  sex: 2,
  maintainer: 'anna',
  maintainerName: '安娜',
  shopId: 's9',
  customerSource: '1',
  customerSourceName: '到访',
  tagList: [],
  customerLogo: '/wan.jpg',
  remark: '喜欢金扣',
  imgUrlList: ['/card.jpg'],
  intentionId: [3],
  intentionContent: '寄卖一只表',
  choosable: [
    { key: 'birthday', value: '1990-01-12' },
    { key: 'formerly', value: 'kept' },
    { key: 'unknown', value: 'too' },
  ],
}
/** Whom the employee picker answers. */
let picked: string
function update() {
  const send = vi.fn(async (_: Customers) => ok(null))
  vi.spyOn(customerService, 'updateCustomer').mockImplementation(edits('customer', send))
  return send
}

beforeEach(() => {
  vi.restoreAllMocks()
  useUserStore().userInfo = { ...useUserStore().userInfo, userId: 'anna', userName: '安娜' }
  useUserStore().permission.powerList = ['sale_customer_all_info']
  vi.spyOn(orgService, 'getShopsByUserId').mockImplementation(async ({ userId }) =>
    ok(shopsOf[userId]!.map((shopId) => ({ shopId, shopName: shopId }))),
  )
  vi.spyOn(customerService, 'getCustomerEditDetail').mockResolvedValue(ok(customer))
  vi.spyOn(customerService, 'getCustomerEditSetting').mockResolvedValue(
    ok([
      { configCode: 'unknown', showName: '未知', formType: 6, sort: 1 },
      { configCode: 'job', showName: '职业', formType: 1, sort: 3 },
      { configCode: 'birthday', showName: '生日', formType: 4, sort: 2 },
    ]),
  )
})

const employees = {
  setup() {
    const { answer } = useAnswerPage()
    onMounted(() => void answer({ id: picked, name: picked }))
    return () => null
  },
}
/** The list, which is told of an edit. */
const heard = vi.fn()
const list = { setup: () => (useRefreshEvent('customer', heard), () => null) }
/** What was asked before something was sent; the answer keeps what the colleague has entered. */
const asked = vi.fn()
const question = {
  setup() {
    const { answer } = useAnswerPage()
    asked(usePage<{ message: string }>().query.message)
    onMounted(() => void answer('cancel'))
    return () => null
  },
}
async function open(query = '') {
  const shell = await startPages({
    home: list,
    edit: Edit,
    'pages/picker-pages/employee': employees,
    'pages/modal/confirm': question,
  })
  await shell.open(`edit?${query}`)
  await flushPromises()
}
const row = (label: string) => document.querySelector<HTMLElement>(`[role=group][aria-label="${label}"]`)
const field = (label: string) => row(label)!.querySelector('input')!
async function save() {
  ;[...document.querySelectorAll('button')].find(({ textContent }) => textContent.includes('保存'))!.click()
  await flushPromises()
}
async function maintain(employee: string) {
  picked = employee
  row('维护人')!.querySelector<HTMLElement>('.picker-layout')!.click()
  await vi.waitFor(() => expect(row('维护人')!.textContent).toContain(employee))
  await flushPromises()
}

test('values of fields that are no longer asked for, or that nobody here knows, go back as they came', async () => {
  const send = update()
  await open('id=c1')
  expect([row('未知'), row('业务意向')]).toEqual([null, null])
  await save()
  await vi.waitFor(() => expect(send).toHaveBeenCalledOnce())
  const { choosable, ...sent } = send.mock.calls[0]![0]
  expect(sent).toMatchObject({
    id: 'c1',
    maintainer: 'anna',
    shopId: 's9',
    customerSource: '1',
    intentionId: [3],
    intentionContent: '寄卖一只表',
    mobile: '13912345678',
    wechat: 'wan',
    account: '招商银行',
    customerLogo: '/wan.jpg',
    remark: '喜欢金扣',
    imgUrlList: ['/card.jpg'],
  })
  expect(choosable).toEqual(expect.arrayContaining([...customer.choosable!, { key: 'job', value: '' }]))
  await vi.waitFor(() => expect(heard).toHaveBeenCalledOnce())
  expect(heard.mock.lastCall![0]).not.toHaveProperty('shopName') // nobody here knows what s9 is called
})

test.each(['before', 'after'])(
  'who lost the right to see everything %s he opened the form sends none of it',
  async (when) => {
    const hidden = ok({ ...customer, mobile: '***', wechat: '***', account: '***', choosable: undefined })
    if (when === 'before') {
      useUserStore().permission.powerList = []
      vi.mocked(customerService.getCustomerEditDetail).mockResolvedValue(hidden)
    }
    const send = update()
    await open('id=c1')
    const shown = ['手机号', '微信号', '收款账户', '生日'].map((label) => !!row(label))
    expect(new Set(shown)).toEqual(new Set([when === 'after']))
    vi.mocked(customerService.getCustomerEditDetail).mockResolvedValue(hidden)
    await save()
    await vi.waitFor(() => expect(send).toHaveBeenCalledOnce())
    for (const key of ['mobile', 'wechat', 'account', 'choosable', 'birthday'])
      expect(send.mock.calls[0]![0]).not.toHaveProperty(key)
  },
)

test.each(['A01', '北01', '12-'])('an old code keeps its "%s" when its end is changed', async (start) => {
  vi.mocked(customerService.getCustomerEditDetail).mockResolvedValue(ok({ ...customer, codeName: `${start}2` }))
  const send = update()
  await open('id=c1')
  await userEvent.type(field('客户编号'), '{Backspace}3')
  await save()
  await vi.waitFor(() => expect(send).toHaveBeenCalledWith(expect.objectContaining({ codeName: `${start}3` })))
})

test('rights that come after the form has opened bring their fields', async () => {
  useUserStore().permission.powerList = []
  await open('id=c1')
  expect(row('手机号')).toBeNull()
  useUserStore().permission = { ...useUserStore().permission, powerList: ['sale_customer_all_info'] }
  await flushPromises()
  expect(field('手机号').value).toBe('13912345678')
  expect(row('职业')).not.toBeNull()
})

test('the folded rows appear if one of them holds a mistake', async () => {
  await open('businessType=2')
  await save()
  expect(row('职业')!.clientHeight).toBe(0)
  field('职业').value = '老师👜'
  field('职业').dispatchEvent(new Event('input'))
  await save()
  expect(row('职业')!.clientHeight).toBeGreaterThan(0)
})

test('the shop follows the maintainer, and one without a shop is named', async () => {
  const send = update()
  await open('id=c1')
  await maintain('dan')
  expect(row('所属门店')!.textContent).toContain('请选择所属门店')
  await maintain('cai')
  await save()
  await vi.waitFor(() => expect(document.body.textContent).toContain('维护人没有所属门店，请更换维护人'))
  expect(send).not.toHaveBeenCalled()
  await maintain('bo')
  expect(row('所属门店')).toBeNull()
  await save()
  await vi.waitFor(() => expect(send).toHaveBeenCalledWith(expect.objectContaining({ maintainer: 'bo', shopId: 's3' })))
  await vi.waitFor(() =>
    expect(heard).toHaveBeenCalledWith(expect.objectContaining({ maintainer: 'bo', shopName: 's3' })),
  )
})

test.each([
  ['13912345678', '', '5678'],
  ['123', '', '123'],
  ['13912345678', '8', '8'],
  ['13912345678 13912345679', '', '5679'],
])('mobile number %s and code "%s" make the code %s', async (mobiles, code, expected) => {
  await open()
  const fill = (label: string, text: string) => {
    field(label).value = text
    field(label).dispatchEvent(new Event('input'))
  }
  fill('客户编号', code)
  for (const mobile of mobiles.split(' ')) {
    fill('手机号', mobile)
    field('手机号').dispatchEvent(new Event('blur'))
    await flushPromises()
  }
  expect(field('客户编号').value).toBe(expected)
})

test('where a colleague has changed the same, the question names each row, and the rest stays as it was entered', async () => {
  const send = update()
  const fill = (label: string, text: string) => {
    field(label).value = text
    field(label).dispatchEvent(new Event('input'))
  }
  vi.mocked(customerService.getCustomerEditSetting).mockResolvedValue(
    ok(['职业', '爱好'].map((showName) => ({ configCode: showName, showName, formType: 1, sort: 1 }))),
  )
  await open('id=c1')
  for (const [label, text] of Object.entries({ 名称: '王婉', 职业: '教师', 爱好: '高尔夫', 微信号: 'wanwan' }))
    fill(label, text)
  vi.mocked(customerService.getCustomerEditDetail).mockResolvedValue(
    ok({ ...customer, name: '张晚', sex: 1, choosable: [{ key: '职业', value: '律师' }] }),
  )
  await save()
  await vi.waitFor(() => expect(send).toHaveBeenCalledOnce())
  expect(asked.mock.calls).toEqual([
    [['其他账号刚刚修改了相同的内容：', '名称', '对方：张晚', '您：王婉', '职业', '对方：律师', '您：教师'].join('\n')],
  ])
  expect(send.mock.calls[0]![0]).toMatchObject({
    name: '张晚',
    sex: 1,
    wechat: 'wanwan',
    choosable: expect.arrayContaining([
      { key: '职业', value: '律师' },
      { key: '爱好', value: '高尔夫' },
    ]),
  })
})
