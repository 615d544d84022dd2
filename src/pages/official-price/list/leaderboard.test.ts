import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Component } from 'vue'
import { mountInPage } from '@/components/testing'
import type { LeaderboardRow, RankBrandGroup } from '@/models/check-price'
import { checkPriceService } from '@/services/check-price'
import { ok } from '@/services/testing'
import type { ApiResponse } from '@/utils/request/types'
import HotList from './hot-list.vue'
import NewList from './new-list.vue'
import RoseList from './rose-list.vue'

const row = (productId: number): LeaderboardRow => ({
  productId,
  productName: `款式${productId}`,
  brandName: '爱马仕',
  price: productId * 100,
})
const brands: RankBrandGroup[] = [
  {
    category: 1,
    data: [
      { brandId: 10100, brandName: '古驰' },
      { brandId: 10101, brandName: '爱马仕' },
    ],
  },
  { category: 4, data: [{ brandId: 10200, brandName: '欧米茄' }] },
]
const services = {
  hot: 'hotLeaderboardList',
  new: 'newPublicCommodity',
  rose: 'getPriceIncreaseLeaderboardList',
} as const
const pages: Record<keyof typeof services, Component> = { hot: HotList, new: NewList, rose: RoseList }

let tell: (answer: ApiResponse<RankBrandGroup[]>) => void
beforeEach(
  () =>
    void vi
      .spyOn(checkPriceService, 'rankBrandList')
      .mockImplementation(() => new Promise((resolve) => (tell = resolve))),
)
afterEach(() => void vi.restoreAllMocks())

async function open(name: keyof typeof services) {
  const ask = vi.spyOn(checkPriceService, services[name]).mockResolvedValue(ok([row(1)]))
  const list = mountInPage(pages[name])
  await flushPromises()
  const tap = async (text: string) => {
    await list
      .findAll('button')
      .find((button) => button.text() === text)!
      .trigger('click')
    await flushPromises()
  }
  const comeBrands = () => (tell(ok(brands)), flushPromises())
  return {
    list,
    ask,
    tap,
    comeBrands,
    asked: () => ask.mock.calls.map(([question]) => JSON.parse(JSON.stringify(question))),
  }
}
const chosen = ({ list }: Awaited<ReturnType<typeof open>>) =>
  list.findAll('[aria-checked=true]').map((chip) => chip.text())

test('the hot list keeps its brand when the period changes; a tap on the chosen chip asks nothing, on the tab it does', async () => {
  const board = await open('hot')
  await board.comeBrands()
  for (const text of ['爱马仕', '爱马仕', '月榜', '月榜', '全部品牌']) await board.tap(text)
  expect(board.asked()).toEqual([
    { category: 1, dataRange: 0 },
    { category: 1, dataRange: 0, brandId: 10101 },
    { category: 1, dataRange: 1, brandId: 10101 },
    { category: 1, dataRange: 1, brandId: 10101 },
    { category: 1, dataRange: 1 },
  ])
})

test('the new list asks without a brand until it knows those of the category, and then for the first', async () => {
  const board = await open('new')
  await board.tap('钟表')
  expect(chosen(board)).toEqual([])
  await board.comeBrands()
  expect(chosen(board)).toEqual(['欧米茄'])
  await board.tap('首饰') // has no brands
  await board.tap('箱包')
  expect(board.asked()).toEqual([
    { category: 1, brandId: 10101 },
    { category: 4 },
    { category: 4, brandId: 10200 },
    { category: 7 },
    { category: 1, brandId: 10100 },
  ])
})

test('brands that did not come are asked for again with the next rows', async () => {
  const board = await open('rose')
  tell({ code: 500, msg: '', data: [] })
  await flushPromises()
  await board.tap('箱包')
  await board.comeBrands()
  expect(board.list.text()).toContain('古驰')
})

test('another category of the rising prices begins with all brands', async () => {
  const board = await open('rose')
  await board.comeBrands()
  await board.tap('古驰')
  await board.tap('钟表')
  expect(chosen(board)).toEqual(['全部品牌'])
  expect(board.asked()).toEqual([{ category: 1 }, { category: 1, brandId: 10100 }, { category: 4 }])
})

test('rows of an earlier choice never stand for one that failed', async () => {
  const { list, ask, tap } = await open('rose')
  expect(list.text()).toContain('款式1')
  ask.mockResolvedValue({ code: 500, msg: '', data: [] })
  await tap('钟表')
  expect(list.text()).not.toMatch(/款式1|暂无数据/)
  let answer = (_: ApiResponse<LeaderboardRow[]>) => {}
  ask.mockReturnValue(new Promise((resolve) => (answer = resolve)))
  await tap('重新加载')
  expect(list.text()).not.toContain('款式1')
  answer(ok([]))
  await flushPromises()
  expect(list.text()).toContain('当前条件下暂无数据哦~')
})
