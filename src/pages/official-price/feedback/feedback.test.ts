import { beforeEach, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { startPages, tap } from '@/components/testing'
import { openFeedback } from '@/hooks/official-feedback'
import Feedback from './feedback.vue'

const types = [
  { id: 1, name: '品牌识别错误' },
  { id: 2, name: '其他' },
]
beforeEach(() => startPages({ home: { render: () => '' }, 'pages/official-price/feedback/feedback': Feedback }))
const remark = () => page.getByRole('textbox')

test('the first type is meant until another is chosen; only "其他" asks for a remark', async () => {
  const first = openFeedback(types)
  await tap('其他')
  await remark().fill('不是这款')
  await tap('品牌识别错误')
  await tap('品牌识别错误')
  await tap('确认提交')
  expect(await first).toEqual({ feedbackTypesId: 1 })

  const second = openFeedback(types)
  await tap('其他')
  await expect.element(remark()).toHaveValue('')
  await expect.element(remark()).not.toHaveAttribute('placeholder', expect.stringContaining('选填'))
  await tap('确认提交')
  await expect.element(page.getByText('请输入备注')).toBeVisible()
  await remark().fill('不是这款')
  await tap('确认提交')
  expect(await second).toEqual({ feedbackTypesId: 2, otherFeedback: '不是这款' })
})

test('without types nothing can be said, and leaving says nothing', async () => {
  const answer = openFeedback([])
  await tap('确认提交')
  await expect.element(page.getByText('请选择反馈类型')).toBeVisible()
  await tap('取消')
  expect(await answer).toBeUndefined()
})
