import { expect, test, vi } from 'vitest'
import { mountInPage } from '@/components/testing'
import { openInBrowser } from '@/device/browser'
import { renewDay } from '@/hooks/current-day'
import type { PermissionCode } from '@/models/rights'
import { statementService } from '@/services/statement'
import { openAddress } from '@/shell'
import { useImStore } from '@/store/im'
import { useUserStore } from '@/store/user'
import Banner from './banner.vue'
import ChatCircleCount from './chat-circle-count.vue'
import CommonFeature from './common-feature.vue'
import HelpCenter from './help-center.vue'
import SummaryData from './summary-data.vue'

vi.mock('@/shell', async (original) => ({ ...(await original<typeof import('@/shell')>()), openAddress: vi.fn() }))
vi.mock('@/device/browser', () => ({ openInBrowser: vi.fn() }))

const entries = (count: number) =>
  Array.from({ length: count }, (_, index) => ({
    id: `${index}`,
    name: `问题${index + 1}`,
    url: `https://help.example/${index + 1}`,
  }))

test('the help centre shows five entries at a time and begins anew after the last', async () => {
  const help = mountInPage(HelpCenter, { props: { list: entries(6) } })
  const names = () => help.findAll('.vnx-ceil').map((entry) => entry.text())
  expect(names()).toHaveLength(5)
  await help.get('.turn').trigger('click')
  expect(names()).toEqual(['问题6'])
  await help.get('.vnx-ceil').trigger('click')
  expect(openInBrowser).toHaveBeenLastCalledWith('https://help.example/6')
  await help.setProps({ list: entries(5) })
  expect([names().length, help.find('.turn').exists()]).toEqual([5, false])
  await help.setProps({ list: entries(6) })
  await help.get('.turn').trigger('click')
  expect(names()).toHaveLength(5)
})

test.each<[PermissionCode[], number, number, string]>([
  [['peer_group'], 3, 20, '私聊:3'],
  [['peer_group'], 0, 7, '7'],
  [['peer_group'], 0, 0, ''],
  [[], 3, 20, ''],
])('rights %j, %i private and %i group messages: "%s"', (powerList, unread, superUnRead, text) => {
  const user = useUserStore()
  user.permission = { ...user.permission, powerList }
  Object.assign(useImStore(), { unread, superUnRead })
  expect(mountInPage(ChatCircleCount).text()).toBe(text)
})

test('banners go round in both directions and lead where they say', async () => {
  const banner = mountInPage(Banner, {
    props: {
      list: ['a', 'b', 'c'].map((id) => ({
        id,
        url: '',
        jumpUrl: { a: '/pages/a', b: 'https://shop.example/b' }[id] ?? '',
      })),
    },
  })
  const view = banner.get<HTMLElement>('.view').element
  const marked = () => banner.findAll('i').findIndex((dot) => dot.classes('current'))
  await vi.waitFor(() => expect(marked()).toBe(0))
  view.scrollTo({ left: 0 }) // a pull back from the first one
  await vi.waitFor(() => expect(marked()).toBe(2))
  await banner.get(':not([inert]) > button').trigger('click')
  expect(openAddress).not.toHaveBeenLastCalledWith('/pages/c')
  view.scrollBy({ left: view.clientWidth })
  await vi.waitFor(() => expect(marked()).toBe(0))
  await banner.get(':not([inert]) > button').trigger('click')
  expect(openAddress).toHaveBeenLastCalledWith('/pages/a')
  view.scrollBy({ left: view.clientWidth })
  await vi.waitFor(() => expect(marked()).toBe(1))
  await banner.get(':not([inert]) > button').trigger('click')
  expect(openInBrowser).toHaveBeenLastCalledWith('https://shop.example/b')
})

test('eleven common features and the way to all of them', async () => {
  const user = useUserStore()
  await user.getUserFeatures() // brings the menu, without an answer
  const { TotalMenu } = await import('@/store/feature-menu')
  user.setUserFeatures(TotalMenu.slice(0, 15))
  const names = mountInPage(CommonFeature)
    .findAll('.grid > button')
    .map((tile) => tile.text())
  expect(names).toEqual([...TotalMenu.slice(0, 11).map(({ name }) => name), '全部功能'])
})

test("a page that stays open at midnight gets the new day's figures", async () => {
  const ask = vi.spyOn(statementService, 'getTodayData')
  ask.mockResolvedValueOnce({ code: 200, data: { sales: '12/元' } } as never)
  const summary = mountInPage(SummaryData)
  await vi.waitFor(() => expect(summary.text()).toContain('12元'))
  ask.mockResolvedValueOnce({ code: 200, data: { sales: '0/元', yesterdaySales: '12/元' } } as never)
  vi.setSystemTime(Date.now() + 86_400_000)
  renewDay()
  await vi.waitFor(() => expect(summary.text()).toMatch(/0元.*12 元/))
  vi.useRealTimers()
})
