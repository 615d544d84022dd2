import { beforeEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { startPages } from '@/components/testing'
import { checkPriceService } from '@/services/check-price'
import { ok } from '@/services/testing'
import { openPage } from '@/shell'
import { useAnswerPage } from '@/shell/testing'
import Record from './record.vue'

const photos = { 1: ['/bag1.png', '/bag2.png'], 4: ['/watch.png'], 7: [] } as { [category: number]: string[] }
const list = vi.spyOn(checkPriceService, 'historyUploadList')
const remove = vi.spyOn(checkPriceService, 'deleteHistoryUpload')
const shown = () => page.getByRole('button', { name: /重查图片/ }).elements().length

beforeEach(async () => {
  list
    .mockReset()
    .mockImplementation(async ({ category }) => ok(photos[category!]!.map((imageUrl) => ({ imageUrl, category }))))
  remove.mockReset().mockResolvedValue(ok(null))
  const agree = { setup: () => (void useAnswerPage().answer('confirm'), () => null) }
  await startPages({
    home: { render: () => null },
    'pages/official-price/record': Record,
    'pages/modal/confirm': agree,
  })
  await openPage('pages/official-price/record')
  await expect.poll(shown).toBe(2)
})

test('a kind that did not load shows no photos of another, and nothing of it can be deleted', async () => {
  list.mockResolvedValueOnce({ code: 500, msg: '', data: [] })
  await page.getByRole('tab', { name: '钟表' }).click()
  await expect.element(page.getByText('加载失败，点击重试')).toBeVisible()
  expect([shown(), document.body.textContent!.includes('一键清空')]).toEqual([0, false])

  await page.getByText('加载失败，点击重试').click()
  await expect.poll(shown).toBe(1)
  photos[4] = []
  await page.getByText('一键清空').click()
  await expect.element(page.getByText('暂无上传记录')).toBeVisible()
  expect(remove.mock.calls).toEqual([[{ category: 4 }]])
  await page.getByRole('tab', { name: '箱包' }).click()
  await expect.poll(shown).toBe(2)
})

test('a tap on the chosen kind loads its photos again', async () => {
  list.mockResolvedValueOnce(ok([{ imageUrl: '/bag3.png', category: 1 }]))
  await page.getByRole('tab', { name: '箱包' }).click()
  await expect.poll(shown).toBe(1)
})

test('photos that could not be deleted are still there', async () => {
  remove.mockResolvedValue({ code: 500, msg: '', data: null })
  await page.getByText('一键清空').click()
  await expect.poll(() => remove.mock.calls.length).toBe(1)
  expect(shown()).toBe(2)
})
