import { expect, test, vi } from 'vitest'
import { h } from 'vue'
import { startPages } from '@/components/testing'
import AdjustPage from './adjust-page.vue'

const empty = { render: () => null }
const form = (balance: () => Promise<number>) => ({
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
})
function fillAndSave() {
  for (const field of document.querySelectorAll<HTMLInputElement>('[data-path=edit] :is(input, textarea)')) {
    field.value = '5'
    field.dispatchEvent(new Event('input'))
  }
  ;[...document.querySelectorAll('button')].find(({ textContent }) => textContent.trim() === '确认调整')!.click()
}

test('who leaves before the balance has come is asked nothing any more', async () => {
  const answers: ((balance: number) => void)[] = []
  const page = form(() => new Promise<number>((answer) => answers.push(answer)))
  const shell = await startPages({ list: empty, edit: page, 'pages/modal/confirm': empty })
  for (const end of ['pages/modal/confirm', 'list']) {
    await shell.open('edit')
    fillAndSave()
    const answer = await vi.waitUntil(() => answers.pop())
    if (end === 'list') await shell.back()
    answer(100)
    await new Promise((done) => setTimeout(done, 100))
    expect(shell.top()!.route.path).toBe(end)
    await shell.relaunch('list')
  }
})

test('a balance that does not load says so', async () => {
  const shell = await startPages({ list: empty, edit: form(() => Promise.reject(new Error('no connection'))) })
  await shell.open('edit')
  fillAndSave()
  await expect.poll(() => document.body.textContent).toContain('余额加载失败，请重试')
})
