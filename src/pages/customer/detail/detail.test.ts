import { expect, test, vi } from 'vitest'
import { startPages } from '@/components/testing'
import type { CustomerCard } from '@/models/customer/record'
import type { PermissionCode } from '@/models/rights'
import { edits } from '@/services/changes'
import { customerService } from '@/services/customer'
import { ok } from '@/services/testing'
import { useAnswerPage } from '@/shell/testing'
import { useUserStore } from '@/store/user'
import { setClipboardData } from '@/utils/clipboard'
import Detail from './detail.vue'

vi.mock('@/utils/clipboard', () => ({ setClipboardData: vi.fn() }))

const card: CustomerCard = {
  id: '7',
  name: '王',
  codeName: '0001',
  sex: 2,
  customerTypeName: '直客',
  userStatus: 1,
  customerAttribute: 2,
  clock: 2,
  mobile: '13800000000',
  wechat: '',
  integral: 5,
  remainingSum: 10,
  editStatus: true,
}
const buttons = (text: string) =>
  [...document.querySelectorAll<HTMLButtonElement>('[data-path=detail] button')].filter(
    (button) => button.textContent.trim() === text,
  )
const button = async (text: string) => (await vi.waitUntil(() => buttons(text)[0])) as HTMLButtonElement

let picker: ReturnType<typeof useAnswerPage>
const pickerPage = { setup: () => ((picker = useAnswerPage()), () => null) }
async function open(rights: PermissionCode[] = []) {
  vi.restoreAllMocks()
  vi.spyOn(customerService, 'getCustomerCardInfo').mockResolvedValue(ok(card))
  vi.spyOn(customerService, 'getCustomerBaseInfo').mockResolvedValue(
    ok({ createTime: '', customerShowCode: 'KH7', assistList: [{ id: '3', name: '周敏' }], imgUrlList: [] }),
  )
  vi.spyOn(customerService, 'getCustomerPortrayal').mockResolvedValue(ok({ tagList: [{ tagId: '4', tagName: 'VIP' }] }))
  for (const ask of ['getCustomerPreference', 'getCustomerConsignPreference'] as const)
    vi.spyOn(customerService, ask).mockResolvedValue(ok({}))
  useUserStore().permission.powerList = rights
  const shell = await startPages({
    home: { render: () => null },
    detail: Detail,
    'pages/picker-pages/employee': pickerPage,
    'pages/picker-pages/customer-label': pickerPage,
  })
  await shell.open('detail?id=7')
  await button('客户画像')
  return shell
}

test.each([
  {
    tab: '基本信息',
    add: '去添加',
    save: 'updateCustomerAssists',
    read: 'getCustomerBaseInfo',
    sent: { assistIds: ['9'] },
    chosen: [{ id: '3', name: '周敏' }],
    now: ['3', '9'].map((id) => ({ id, name: '周敏' })),
    list: 'assistList',
  },
  {
    tab: '客户画像',
    add: '添加',
    save: 'updateCustomerLabel',
    read: 'getCustomerPortrayal',
    sent: { tagIds: ['9'] },
    chosen: [{ id: '4', name: 'VIP' }],
    now: ['4', '9'].map((tagId) => ({ tagId, tagName: 'VIP' })),
    list: 'tagList',
  },
] as const)(
  '$add: the answer takes the place of what was shown, and what a colleague has added meanwhile stays',
  async ({ tab, add, save, read, sent, chosen, now, list }) => {
    const shell = await open()
    const saved = vi.fn(async (_: object) => ok(null))
    vi.spyOn(customerService, save).mockImplementation(edits('customer', saved))
    const choose = async (end: () => unknown) => {
      await vi.waitFor(async () => expect((await button(add)).disabled).toBe(false))
      buttons(add)[0]!.click()
      await vi.waitUntil(() => shell.top()!.route.path.startsWith('pages/picker-pages'))
      expect(shell.top()!.query.value).toEqual(chosen)
      await end()
      await vi.waitUntil(() => shell.top()!.route.path === 'detail')
    }
    ;(await button(tab)).click()
    await choose(() => shell.back())
    expect(saved).not.toHaveBeenCalled()

    vi.mocked(customerService[read])
      .mockResolvedValue({ code: 500, msg: '', data: null })
      .mockResolvedValueOnce(ok({ [list]: now }) as never)
    await choose(() => picker.answer([]))
    await vi.waitFor(() => expect(saved).toHaveBeenCalledExactlyOnceWith({ id: '7', ...sent }))
    await button('重新加载')
    expect(buttons(add)[0]!.disabled).toBe(true)
  },
)

test.each<[PermissionCode[], string, string[]]>([
  [[], '***', []],
  [['sale_customer_all_info'], '13800000000', ['13800000000']],
])('with the rights %j a mobile number reads %s', async (rights, shown, copied) => {
  await open(rights)
  vi.mocked(setClipboardData).mockClear()
  for (const text of [shown, '未填写']) (await button(text)).click()
  expect(vi.mocked(setClipboardData).mock.calls.flat()).toEqual(copied)
})

test('nothing can be done with a customer of whom only a part has come', async () => {
  const shell = await open()
  vi.mocked(customerService.getCustomerBaseInfo).mockResolvedValue({ code: 500, msg: '', data: null })
  await shell.open('detail?id=8')
  await button('重新加载')
  expect(document.querySelectorAll('.on-top [aria-label=更多操作]')).toHaveLength(0)
})

test('业务记录 is asked for anew at each visit', async () => {
  await open()
  const asked = vi.spyOn(customerService, 'getCustomerConsumeRecord').mockResolvedValue(ok({ list: [], total: 0 }))
  vi.spyOn(customerService, 'getCustomerConsume').mockResolvedValue(ok({ records: [] }))
  for (const visits of [1, 2]) {
    ;(await button('业务记录')).click()
    await vi.waitFor(() => expect(asked).toHaveBeenCalledTimes(visits))
  }
})
