import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { startPages, tapText } from '@/components/testing'
import { GuidanceTypes } from '@/configs/guidance-types'
import { storage } from '@/device/storage'
import type { CustomerListRow } from '@/models/customer/record'
import { customerService } from '@/services/customer'
import { ok } from '@/services/testing'
import { openPage } from '@/shell'
import { useUserStore } from '@/store/user'
import CustomerListItem from './components/customer-list-item.vue'
import CustomerList from './list.vue'

/** The list as another page opens it, and what it last asked the server for. */
async function open(query = {}) {
  await storage.setStorage(GuidanceTypes.CUSTOMER, true)
  vi.spyOn(customerService, 'getCustomerListSummary').mockResolvedValue(
    ok({ customerCount: '0/人', rebuyRate: '', resaleRate: '' }),
  )
  const ask = vi
    .spyOn(customerService, 'getCustomerList')
    .mockReset()
    .mockResolvedValue(ok({ list: [], total: 0 }))
  await startPages({ home: { render: () => '' }, 'pages/customer/list/list': CustomerList })
  await openPage('pages/customer/list/list', query)
  await vi.waitFor(() => expect(ask).toHaveBeenCalled())
  return () => ask.mock.lastCall![0] as { select?: object; shortcut?: object }
}

test.each([
  ['the menu', {}, {}, false],
  ['a member level', { defaultQuery: { customerGrade: ['7'] } }, { customerGrade: ['7'] }, true],
])('opened from %s', async (_, query, select, filled) => {
  const asked = await open(query)
  expect(asked().select).toEqual(select)
  await vi.waitFor(() => expect(document.querySelector('.all')!.classList.contains('filled')).toBe(filled))
})

test.each([
  ['everybody', [], {}],
  ['the client firm', ['customer_point_power'], { lumeaBindStatus: false }],
] as const)(
  'the chips of %s are asked for apart from the filters, and only while one is on',
  async (_, rights, always) => {
    useUserStore().permission.powerList = [...rights]
    const asked = await open({ defaultQuery: { customerGrade: ['7'] } })
    const chips: [string, object][] = [
      ['潜客', { customerAttribute: 1 }],
      ['跟进闹钟', { clock: 1 }],
      ...rights.map((): [string, object] => ['绑定小程序', { lumeaBindStatus: true }]),
    ]
    for (const [chip, shortcut] of chips) {
      await tapText(chip)
      await expect.poll(() => asked().shortcut).toEqual({ ...always, ...shortcut })
      await tapText(chip)
      await expect.poll(asked).not.toHaveProperty('shortcut')
    }
    await tapText('直客')
    await expect.poll(() => asked().shortcut).toEqual({ ...always, customerType: 1 })
    expect(asked().select).toMatchObject({ customerGrade: ['7'], customerTag: [], maintainer: [] })
    await tapText('潜客')
    await expect.poll(() => asked().shortcut).toEqual({ ...always, customerType: 1, customerAttribute: 1 })
    await tapText('同行')
    await expect.poll(() => asked().shortcut).toEqual({ ...always, customerType: 2, customerAttribute: 1 })
    await tapText('同行')
    await tapText('潜客')
    await expect.poll(asked).not.toHaveProperty('shortcut')
  },
)

test.each([
  [{ customerAttribute: 1, customerGrade: '金卡会员' }, '王 (0001) 直客 | 潜在客户 | 0 积分 2026-02-09周敏跟进'],
  [
    {
      usePoints: 80,
      buyActivationTag: '有复购',
      activeType: '消费活跃',
      lossType: '寄卖流失',
      consumptionClock: '消费待跟进',
    },
    '王 (0001) 直客 | 正式客户 | 80 积分 有复购消费活跃 | 寄卖流失 消费待跟进 2026-02-09周敏跟进',
  ],
  [
    { userStatus: 2, consumptionClock: '消费待跟进', lumeaBindStatus: true },
    '王 (0001)冻结 直客 | 正式客户 | 0 积分 绑定小程序',
  ],
])('the card of %o', (values, text) => {
  const item: CustomerListRow = {
    id: '1',
    name: '王',
    codeName: '0001',
    sex: 2,
    customerTypeName: '直客',
    userStatus: 1,
    customerAttribute: 2,
    clock: 2,
    shopName: '静安店',
    maintainer: '周敏',
    createTime: '2026-02-09 10:00:00',
    ...values,
  }
  const card = mount(CustomerListItem, { props: { item } })
  expect(
    card
      .findAll('h2, p, footer')
      .map((line) => line.text())
      .join(' '),
  ).toBe(text)
})
