import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { mountInPage, startPages, swipe, openPage } from '@/components/testing'
import { dispatchRefreshEvent } from '@/hooks/refresh-event'
import { checkPriceService } from '@/services/check-price'
import { ok } from '@/services/testing'
import { topPage } from '@/shell'
import Tool from './index.vue'

const photos = vi.spyOn(checkPriceService, 'historyUploadList')
const total = vi.spyOn(checkPriceService, 'onSaleTotal')
const looks = vi.spyOn(checkPriceService, 'historyViewList')

beforeEach(() => {
  photos.mockReset().mockResolvedValue(ok([{ imageUrl: '/one.png' }]))
  total.mockReset().mockResolvedValue(ok(315_000))
  looks.mockReset().mockResolvedValue(ok(Array.from({ length: 12 }, (_, at) => ({ productId: at, price: at * 100 }))))
})
async function open() {
  const tool = mountInPage(Tool)
  await flushPromises()
  const tap = async (name: string) => {
    await tool
      .findAll('nav button')
      .find((button) => button.text() === name)!
      .trigger('click')
    await flushPromises()
  }
  return { tool, tap }
}

test.each([
  [99_999, '99999件'],
  [100_000, '10万件'],
  [315_000, '31.5万件'],
  [126_850, '12.69万件'],
])('of %i items on sale the home view says %s', async (count, text) => {
  total.mockResolvedValue(ok(count))
  const { tool } = await open()
  expect(tool.findAll('dd')[1]!.text()).toBe(text)
})

test("nine of the latest looks turn by threes; all of the user's own stand in his view", async () => {
  const { tool, tap } = await open()
  const places = tool.findAll('.three').map((page) => page.findAll('.viewed-item b').map((price) => price.text()))
  expect(places.slice(1, -1)).toEqual([
    ['暂无', '¥100', '¥200'],
    ['¥300', '¥400', '¥500'],
    ['¥600', '¥700', '¥800'],
  ])
  await tap('我的')
  expect(tool.findAll('.mine-view .viewed-item')).toHaveLength(12)
  const asked = looks.mock.calls.length
  for (const name of ['首页', '我的']) await tap(name)
  expect(looks.mock.calls).toHaveLength(asked)
})

test('what was looked up several times stands there as often, however the list changes', async () => {
  const server = (...prices: number[]) =>
    looks.mockResolvedValue(ok(prices.map((price) => ({ productId: price, price }))))
  server(1, 2, 1)
  const { tool, tap } = await open()
  await tap('我的')
  for (const prices of [
    [3, 1, 2, 1],
    [2, 3],
  ]) {
    server(...prices)
    dispatchRefreshEvent('officialPrice')
    await flushPromises()
    expect(tool.findAll('.mine-view .viewed-item b').map((price) => price.text())).toEqual(
      prices.map((price) => `¥${price}`),
    )
  }
})

test('the latest photo is offered again until the photos are deleted', async () => {
  const { tool } = await open()
  expect(tool.text()).toContain('点击重查')
  photos.mockResolvedValue(ok([]))
  dispatchRefreshEvent('officialPhoto', { image: '' })
  await flushPromises()
  expect(tool.text()).not.toContain('点击重查')
  expect(photos.mock.calls).toEqual([[{ queryCount: 4 }], [{ queryCount: 4 }]])
})

test.each([375, 430, 540])('the latest photo covers no price on a phone that is %i points wide', async (width) => {
  await page.viewport(width, 932)
  onTestFinished(() => page.viewport(375, 812))
  await startPages({ tool: Tool })
  const photo = page.getByText('点击重查')
  await expect.element(photo).toBeVisible()
  const prices = [...document.querySelectorAll('.viewed-item')].map((item) => item.getBoundingClientRect().bottom)
  expect(photo.element().getBoundingClientRect().top).toBeGreaterThan(Math.max(...prices))
})

test('the latest photo can be dragged to the left edge and back; that is no way out of the tool', async () => {
  await startPages({ home: { render: () => '' }, tool: Tool })
  await openPage('tool')
  const left = () => page.getByText('点击重查').query()?.getBoundingClientRect().left
  await expect.poll(() => topPage()!.settled && left()).toBeGreaterThan(200)
  const scale = frameElement!.getBoundingClientRect().width / innerWidth // the page under test is drawn smaller
  const drag = (from: number, to: number) => swipe([from * scale, 530 * scale], [to * scale, 530 * scale])
  await drag(left()! + 30, 10)
  await expect.poll(left).toBe(0)
  await drag(10, 210)
  await expect.poll(left).toBeGreaterThan(150)
  expect(topPage()!.route.path).toBe('tool')
})
