import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, vi } from 'vitest'
import { type Component, onMounted } from 'vue'
import { startPages } from '@/components/testing'
import { type Query, usePage } from '@/shell'
import { toUrl } from '@/shell/address'
import { useAnswerPage } from '@/shell/testing'

/**
 * The answers of the pages that a form opens, by path. Questions are answered with "confirm" by default, and collected
 * in `asked`.
 */
export let answers: Record<string, unknown>
export let asked: string[]
beforeEach(() => {
  answers = {}
  asked = []
})

const dialog = 'pages/modal/confirm'
const answering = (path: string) => ({
  setup() {
    const { query } = usePage<{ message: string }>()
    const { answer, leave } = useAnswerPage()
    if (path === dialog) asked.push(query.message)
    onMounted(() => void (path in answers ? answer(answers[path]) : path === dialog ? answer('confirm') : leave()))
    return () => null
  },
})

/** Opens a form in the real shell. `asks` are the pages that answer the form, `next` those that it opens afterwards. */
export async function openForm(
  form: Component,
  query: string | Query,
  { asks, next }: { asks: string[]; next: string[] },
) {
  const nothing = { render: () => null }
  const views = {
    home: nothing,
    edit: form,
    ...Object.fromEntries([
      ...next.map((path) => [path, nothing]),
      ...[dialog, ...asks].map((path) => [path, answering(path)]),
    ]),
  }
  const shell = await startPages(views, { [dialog]: { transparent: true } })
  await shell.open(typeof query === 'string' ? `edit?${query}` : toUrl('edit', query))
  await flushPromises()
  return shell
}

export const row = (label: string) => document.querySelector<HTMLElement>(`[role=group][aria-label="${label}"]`)
export async function pick(label: string, page: string, answer: unknown) {
  answers[page] = answer
  row(label)!.querySelector<HTMLElement>('.picker-layout')!.click()
  await vi.waitFor(() => expect(document.querySelectorAll('.page').length).toBeLessThan(3))
  await flushPromises()
}
export function type(field: HTMLInputElement, text: string) {
  field.focus()
  field.value = text
  field.dispatchEvent(new Event('input', { bubbles: true }))
}
