import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { startPages, tap } from '@/components/testing'
import Confirm from '@/pages/modal/confirm.vue'
import { b2bService } from '@/services/b2b'
import { ok } from '@/services/testing'
import { useUserStore } from '@/store/user'
import Edit from './edit.vue'
import Options from './options.vue'

const refused = { code: 500, msg: '暂无权限', data: null }
const linkmen = (count: number) =>
  Array.from({ length: count }, (_, at) => ({ id: String(at), name: `方${at}`, tel: `1380000000${at}` }))
const setting = (count = 2) =>
  vi
    .spyOn(b2bService, 'getB2BSetting')
    .mockResolvedValue(ok({ syncInformation: 1, defaultUpload: 1, list: linkmen(count) }))

const text = () => document.body.textContent!
const switches = () => [...document.querySelectorAll('[role=switch]')].map((one) => one.ariaChecked === 'true')
async function flip(at: number) {
  document.querySelectorAll<HTMLElement>('[role=switch]')[at]!.click()
  await flushPromises()
}
async function start() {
  const shell = await startPages(
    { settings: Options, 'pages/B2B/options/edit': Edit, 'pages/modal/confirm': Confirm },
    { 'pages/modal/confirm': { transparent: true } },
  )
  await flushPromises()
  return shell
}
beforeEach(() => void vi.restoreAllMocks())

test('whoever takes his goods off the marketplace is asked, and the switches show what the server has accepted', async () => {
  setting()
  const save = vi.spyOn(b2bService, 'saveSyncStatus').mockResolvedValueOnce(refused).mockResolvedValue(ok(null))
  await start()
  await flip(0)
  await tap('保持开启')
  expect(save).not.toHaveBeenCalled()

  for (const after of [[true, true], [false]]) {
    await vi.waitFor(() => expect(document.querySelector('[data-path="pages/modal/confirm"]')).toBeNull())
    await flip(0)
    await tap('确认关闭')
    await vi.waitFor(() => expect(switches()).toEqual(after))
  }
  expect(useUserStore().b2bState).toBe(2)
  await flip(0)
  await flip(1)
  expect(switches()).toEqual([true, false])
  expect(save.mock.calls.map(([sent]) => Object.values(sent))).toEqual([
    [2, 2],
    [2, 2],
    [1, 1],
    [1, 2],
  ])
})

test('nothing can be switched before it is known how it stands', async () => {
  setting().mockRejectedValueOnce(new Error('offline'))
  vi.spyOn(console, 'error').mockReturnValue()
  await start()
  expect(switches()).toEqual([])
  await tap('重新加载')
  expect(switches()).toEqual([true, true])
})

test.each([
  { count: 5, button: '新增联系人', message: '最多创建5个联系人' },
  { count: 1, button: '删除', message: '不可把全部联系人删除' },
])('of $count contacts, "$button" says why not', async ({ count, button, message }) => {
  setting(count)
  const shell = await start()
  await tap(button)
  await vi.waitFor(() => expect(text()).toContain(message))
  expect(shell.top()!.route.path).toBe('settings')
})

test('a contact keeps what was not changed, however the server spells it', async () => {
  setting()
  vi.spyOn(b2bService, 'getLinkmanDetails').mockResolvedValue(
    ok({
      id: '0',
      name: '方晴',
      tel: '13800000000',
      duty: '售后',
      weChant: 'fang-qing',
      orCode: '/static/images/no-pic.png',
    }),
  )
  const save = vi.spyOn(b2bService, 'saveLinkmanInfo').mockResolvedValue(ok(null))
  const shell = await start()
  await shell.open('pages/B2B/options/edit?id=0')
  await tap('确认修改')
  await vi.waitFor(() =>
    expect(save).toHaveBeenCalledWith({
      id: '0',
      name: '方晴',
      tel: '13800000000',
      duty: '售后',
      weChat: 'fang-qing',
      oRCode: '/static/images/no-pic.png',
    }),
  )
})
