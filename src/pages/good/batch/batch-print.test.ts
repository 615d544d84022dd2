import { beforeEach, expect, test, vi } from 'vitest'
import { page as browser } from 'vitest/browser'
import { mountInPage } from '@/components/testing'
import type { PageRequest } from '@/hooks/paged-list'
import type { GoodListItem } from '@/models/good/list'
import { goodService } from '@/services/good'
import { printService } from '@/services/print'
import { wareHouseService } from '@/services/warehouse'
import { ok } from '@/services/testing'
import { openForAnswer } from '@/shell'
import type { OwnPages } from '@/shell/testing'
import { useAppStore } from '@/store/app'
import BatchPrint from './batch-print.vue'

vi.mock('@/shell', async (original) => ({ ...(await original<object>()), openForAnswer: vi.fn() }))

const template = (id: string, category: string, printerType = '1') => ({
  id,
  templateName: `模版${id}`,
  printerType,
  sizeChartId: '1',
  sizeChartName: '40x60',
  printContents: [],
  templateStatus: 1 as const,
  fitType: [{ id: category, name: '' }],
})
const list = vi.spyOn(goodService, 'getGoodListNew')
const ask = vi.mocked(openForAnswer as OwnPages['openForAnswer'])
beforeEach(() => {
  vi.clearAllMocks()
  ask.mockResolvedValue(undefined)
  vi.spyOn(wareHouseService, 'getSelectList').mockResolvedValue(
    ok({ list: [{ id: '5', name: '总仓', stock: 1, status: 1 }] }),
  )
  vi.spyOn(printService, 'loadPrintList').mockResolvedValue(
    ok({ list: [template('1', '1'), template('2', '1'), template('3', '4'), template('4', '7', '2')], total: 4 }),
  )
})

async function open(count = 3) {
  useAppStore().category = [
    { id: 1, name: '箱包', children: [] },
    { id: 4, name: '腕表', children: [] },
    { id: 7, name: '珠宝', children: [] },
  ]
  const rows = Array.from(
    { length: count },
    (_, at) => ({ id: String(at), name: `第${at + 1}件`, showCode: '1', status: 3 }) as GoodListItem,
  )
  list.mockImplementation(async (query) =>
    ok({ list: (query as PageRequest).pageIndex === 1 ? rows : [], total: count }),
  )
  mountInPage(BatchPrint)
  await browser.getByText('第1件').click() // beside the box: chooses nothing
  return {
    print: () => browser.getByRole('button', { name: /^确认打印/ }),
    tick: (name: string) => browser.getByRole('checkbox', { name, exact: true }).click(),
  }
}
/** Taps something that answers with a message, which is there for a moment only. */
const reads = (message: string, act: () => Promise<void>) =>
  Promise.all([expect.element(browser.getByText(message)).toBeVisible(), act()])
const choose = async (...texts: string[]) => {
  for (const text of texts) await browser.getByText(text, { exact: true }).click()
}
const opened = () => ask.mock.calls.map(([path]) => path.split('/').at(-1))

test('a hundred labels at most, whether chosen at once or one by one', async () => {
  const { print, tick } = await open(130)
  await reads('每次最多可批量打印100张！', () => tick('全选'))
  await expect.element(print()).toHaveTextContent('确认打印(100)')
  await expect.element(browser.getByRole('checkbox', { name: '全选' })).not.toBeChecked()
  await tick('第2件')
  await expect.element(print()).toHaveTextContent('确认打印(99)')
  await tick('第2件')
  const scroller = [...document.querySelectorAll('*')].find((el) => el.scrollHeight > el.clientHeight + 5000)!
  await vi.waitFor(() => {
    scroller.scrollTop = scroller.scrollHeight
    expect(document.body.textContent).toContain('第130件')
  })
  await tick('第130件')
  await expect.element(print()).toHaveTextContent('确认打印(100)')
})

test('another category asks before it empties the choice; other warehouses keep it', async () => {
  const { print, tick } = await open()
  await tick('第1件')
  ask.mockResolvedValue('cancel')
  await choose('品类:箱包', '腕表')
  await expect.element(browser.getByText('品类:箱包')).toBeVisible()
  expect(list).toHaveBeenCalledOnce()

  await choose('存放仓库', '总仓', '确认')
  expect(list.mock.lastCall![0]).toMatchObject({
    shortcut: { timeSort: 1, wareHousrList: ['5'] },
    select: { category: [{ parentCategoryId: '1', children: [] }] },
  })
  await expect.element(print()).toHaveTextContent('确认打印(1)')
  expect(ask).toHaveBeenCalledOnce()

  ask.mockResolvedValue('confirm')
  await choose('品类:箱包', '腕表')
  await expect.element(browser.getByText('品类:腕表')).toBeVisible()
  await expect.element(print()).toHaveTextContent(/^确认打印$/)
})

test.each([
  ['箱包', ['simple-picker']],
  ['腕表', ['confirm']],
  ['珠宝', ['confirm']],
])('%s: the button opens %j, once there is a template', async (category, expected) => {
  const { print, tick } = await open()
  if (category !== '箱包') await choose('品类:箱包', category)
  const press = () => print().click()
  if (category !== '珠宝') await reads('请选择商品后继续打印', press)
  await tick('第1件')
  if (category === '珠宝') {
    await reads('当前品类暂无匹配模版，请创建相应模版后打印', press)
    vi.mocked(printService.loadPrintList).mockResolvedValue(ok({ list: [template('5', '7')], total: 1 }))
  }
  await press()
  await vi.waitFor(() => expect(opened()).toEqual(expected))
})
