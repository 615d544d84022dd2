/*
 * Opens the text page with a long value, confirms without typing and expects the very same text
 * back.
 */
import { expect, test, vi } from 'vitest'
import { openForAnswer, startPages } from '@/components/testing'
import TextPage from '@/pages/global-pages/textarea-page.vue'

test('an account that is too long for the page keeps its end when the user only reads it', async () => {
  const account = `招商银行上海静安寺支行${'。'.repeat(100)}6214 8301`
  await startPages({ form: { render: () => null }, text: TextPage })
  // Not awaited yet: the answer comes only when the page is confirmed, so waiting here would never
  // end.
  const answer = openForAnswer('text', { value: account })
  await vi.waitFor(() => expect(document.querySelector('textarea')?.value).toBe(account))
  ;[...document.querySelectorAll('button')].find(({ textContent }) => textContent.includes('确认'))!.click()
  expect(await answer).toBe(account)
})
