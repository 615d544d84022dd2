/*
 * Checks which answers `useReportPart` accepts when the chosen day changes or a request fails.
 * `ask` keeps each request open in `questions`, in the order they were made, so that a test can
 * answer them late or in reverse. The first question exists at once, because the part loads as
 * soon as it is created.
 */
import { expect, test } from 'vitest'
import { nextTick, ref } from 'vue'
import type { StatementQuery } from '@/models/statement'
import type { ApiResponse } from '@/utils/request/types'
import { useReportPart } from './figures'

/** A server whose answers the test gives in any order. */
function ask() {
  const questions: { date: string; answer: (code: number, data?: string) => Promise<void> }[] = []
  const query = ref<StatementQuery>({ shopId: ['1'], date: '03-01' })
  const figures = useReportPart(
    ({ date }) =>
      new Promise<ApiResponse<string>>((done) => {
        questions.push({
          date,
          // The timeout lets the waiting `reload` finish its work before the test looks at the
          // figures.
          answer: async (code, data = '') => (done({ code, msg: '', data }), new Promise((then) => setTimeout(then))),
        })
      }),
    () => query.value,
    '',
  )
  const choose = async (date: string) => {
    query.value = { shopId: ['1'], date }
    // The watcher runs only with Vue's next flush; before that, the new question isn't in the
    // list.
    await nextTick()
  }
  return { figures, questions, choose }
}

test('an answer for another day than the one shown is dropped', async () => {
  const { figures, questions, choose } = ask()
  await choose('03-02')
  await questions[1]!.answer(200, 'second')
  await questions[0]!.answer(200, 'first')
  expect(figures).toMatchObject({ data: 'second', loading: false })
})

test('a failure keeps the figures of the same day, never those of another', async () => {
  const { figures, questions, choose } = ask()
  await questions[0]!.answer(200, 'first')
  // Not awaited, since it ends only when the question below is answered.
  void figures.reload()
  await questions[1]!.answer(500)
  expect(figures).toMatchObject({ data: 'first', loaded: true })
  await choose('03-02')
  expect(figures).toMatchObject({ data: '', loaded: false, loading: true })
  await questions[2]!.answer(500)
  expect(figures).toMatchObject({ data: '', loaded: false, loading: false })
})

test('the same day and shops are asked for once', async () => {
  const { questions, choose } = ask()
  // A new query object with equal content gives the same JSON, so the watcher stays quiet.
  await choose('03-01')
  expect(questions).toHaveLength(1)
})
