import { expect, test, vi } from 'vitest'
import { h } from 'vue'
import { startPages } from '@/components/testing'
import AdjustPage from './adjust-page.vue'

test('who leaves before the balance has come is asked nothing any more', async () => {
  const answers: ((balance: number) => void)[] = []
  const balance = () => new Promise<number>((answer) => answers.push(answer))
  const page = {
    render: () =>
      h(AdjustPage, {
        title: '',
        kind: 'wallet',
        customerId: '1',
        balance,
        toForm: (form: object) => form,
        send: vi.fn(),
        find: vi.fn(),
      }),
  }
  const empty = { render: () => null }
  const shell = await startPages({ list: empty, edit: page, 'pages/modal/confirm': empty })
  for (const end of ['pages/modal/confirm', 'list']) {
    await shell.open('edit')
    for (const field of document.querySelectorAll<HTMLInputElement>('[data-path=edit] :is(input, textarea)')) {
      field.value = '5'
      field.dispatchEvent(new Event('input'))
    }
    ;[...document.querySelectorAll('button')].find(({ textContent }) => textContent.trim() === '确认调整')!.click()
    const answer = await vi.waitUntil(() => answers.pop())
    if (end === 'list') await shell.back()
    answer(100)
    await new Promise((done) => setTimeout(done, 100))
    expect(shell.top()!.route.path).toBe(end)
    await shell.relaunch('list')
  }
})
