import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { h } from 'vue'
import { openPage, startPages, tap, tapIn } from '@/components/testing'
import { useRefreshEvent } from '@/hooks/refresh-event'
import type { OfficialProduct } from '@/models/check-price'
import { checkPriceService } from '@/services/check-price'
import { ok } from '@/services/testing'
import { usePage } from '@/shell'
import { useAnswerPage } from '@/shell/testing'
import { useUserStore } from '@/store/user'
import Detail from './detail.vue'

const FORM = 'pages/good/edit/edit'
const FEEDBACK = 'pages/official-price/feedback/feedback'
const item: OfficialProduct = {
  productName: 'Classic Flap',
  skuNo: 'A01112',
  brandId: 10091,
  brandName: 'Chanel',
  categoryId: 1,
  categoryName: '箱包',
  color: '黑色',
  size: '',
  spec: '小羊皮',
  productMarket: '',
  productNote: '',
  status: 0,
  skuInfoNO: '',
  skuInfoName: '',
  productPriceList: [{ id: 1, country: 'FR', cnPrice: 900 }],
}
const ask = vi.spyOn(checkPriceService, 'getDetail')
const looked = vi.fn()
const given = vi.fn()

beforeEach(async () => {
  vi.spyOn(checkPriceService, 'getFeedbackList').mockResolvedValue(
    ok({ resultList: [], detailList: [{ id: 11, name: '价格不准确' }] }),
  )
  const home = { setup: () => (useRefreshEvent('officialPrice', looked), () => h('p')) }
  const next = { setup: () => (given(usePage().query), () => h('p')) }
  const feedback = { setup: () => (void useAnswerPage().answer({ feedbackTypesId: 11 }), () => h('p')) }
  await startPages({ home, detail: Detail, [FORM]: next, [FEEDBACK]: feedback })
})
afterEach(() => void vi.clearAllMocks())

const text = () => document.querySelector('[data-path=detail]')!.textContent

test('an item that did not come has neither state nor price, and cannot be taken in; once it is there it can, by who may', async () => {
  ask.mockResolvedValueOnce({ code: 500, msg: '', data: null }).mockResolvedValueOnce(ok(item))
  await openPage('detail', { id: '7', notRecord: true })
  await vi.waitFor(() => expect(text()).toContain('加载失败'))
  expect(text()).not.toMatch(/在售|停售|暂无|入库|采购|分享/)
  expect(looked).not.toHaveBeenCalled()

  await tap('重新加载')
  await vi.waitFor(() => expect(text()).toMatch(/¥900.*FR.*已停售/))
  expect(looked).toHaveBeenCalledOnce()
  expect(ask).toHaveBeenLastCalledWith(expect.objectContaining({ productId: '7', notRecord: true }))
  await tap('快速入库')
  expect(document.body.textContent).toContain('暂无权限')
  const user = useUserStore()
  user.permission = { ...user.permission, powerList: ['products_add'] }
  await flushPromises()
  await tap('快速入库')
  await tapIn('button', '在途入库')
  await vi.waitFor(() =>
    expect(given).toHaveBeenCalledWith({
      type: 2,
      official: expect.objectContaining({ name: 'Classic Flap', shoppePrice: '900' }),
    }),
  )
})

test('who calls an item wrong tells which, and the words that led to it', async () => {
  ask.mockResolvedValue(ok(item))
  const send = vi.spyOn(checkPriceService, 'submitFeedback').mockResolvedValue(ok(null))
  await openPage('detail', { id: '7', keyword: 'Flap' })
  await tap('结果不准')
  await vi.waitFor(() =>
    expect(send).toHaveBeenCalledWith({ feedbackType: 1, questionType: 11, productId: '7', keyword: 'Flap' }),
  )
})
