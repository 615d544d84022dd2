import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { h, onMounted } from 'vue'
import { startPages, openForAnswer } from '@/components/testing'
import { useRefreshEvent } from '@/hooks/refresh-event'
import { changes } from '@/services/changes'
import { useAnswerPage } from '@/shell/testing'
import type { ApiResponse } from '@/utils/request/types'
import type { Dictionary } from './dictionary'
import DictionaryEditor from './dictionary-editor.vue'

const answer = (code: number, data: unknown = null): ApiResponse<any> => ({ code, msg: '', data }) // eslint-disable-line @typescript-eslint/no-explicit-any

type Send = (entry?: unknown) => ReturnType<Dictionary['add']>
type Server = Omit<Partial<Dictionary>, 'save' | 'add'> & { save?: Send; add?: Send }
/** The editor over a list, with a server whose answers the test sets. */
async function open(query: string, server: Server) {
  const heard = vi.fn()
  const dictionary = {
    what: '附件',
    editPage: 'edit',
    nameLength: 10,
    switchLabel: '启用',
    deleteQuestion: {},
    detail: async () => answer(200, { id: '1', name: '盒子', status: 1 }),
    remove: async () => answer(200),
    ...server,
    save: changes('accessory', server.save ?? (async () => answer(200))),
    add: changes('accessory', server.add ?? (async () => answer(200, '9'))),
  } as Dictionary
  const shell = await startPages({
    list: { setup: () => (useRefreshEvent('accessory', heard), () => h('p', 'list')) },
    edit: { render: () => h(DictionaryEditor, { dictionary }) },
    'pages/modal/confirm': {
      setup() {
        const { answer } = useAnswerPage()
        onMounted(() => answer('confirm'))
        return () => null
      },
    },
  })
  await shell.open(`edit${query}`)
  await flushPromises()
  const button = (text: string) =>
    [...document.querySelectorAll<HTMLElement>('[data-path=edit] button')].find(
      (one) => one.textContent!.trim() === text,
    )
  return { shell, heard, button, pages: () => shell.state.stack.map(({ route }) => route.path) }
}

test('however often the button is tapped, one record is saved, the list hears of it at once and the page closes itself', async () => {
  const save = vi.fn(async () => answer(200))
  const { heard, button, pages, shell } = await open('?id=1', { save })
  button('保存')!.click()
  button('保存')!.click()
  await vi.waitFor(() => expect(heard).toHaveBeenCalledWith({ id: '1', name: '盒子', status: 1 }))
  button('保存')!.click()
  await flushPromises()
  expect(save).toHaveBeenCalledTimes(1)
  expect(save).toHaveBeenCalledWith({ id: '1', name: '盒子', status: 1 })
  await vi.waitFor(() => expect(pages()).toEqual(['list']), 3000)
  expect(shell.state.stack).toHaveLength(1)
})

test.each([['9'], [{ id: '9', name: '盒子' }]])('a new entry is known by its id, answered as %j', async (added) => {
  const { heard, button } = await open('', { add: async () => answer(200, added) })
  const name = document.querySelector<HTMLInputElement>('[data-path=edit] input')!
  name.value = '盒子'
  name.dispatchEvent(new Event('input'))
  button('保存')!.click()
  await vi.waitFor(() => expect(heard).toHaveBeenCalledWith({ id: '9', name: '盒子', status: 1 }))
})

test('an entry that another page asked for is its answer, with the account that was entered', async () => {
  const add = vi.fn(async () => answer(200, '9'))
  const { shell, heard } = await open('?id=1', { add, accountLength: 20, forPickers: true })
  const added = openForAnswer('edit', { type: 2 })
  await vi.waitUntil(() => shell.state.stack.length === 3)
  const page = [...document.querySelectorAll('[data-path=edit]')].at(-1)!
  for (const [selector, text] of [
    ['input', '专柜'],
    ['textarea', '6225'],
  ] as const) {
    const field = page.querySelector<HTMLInputElement>(selector)!
    field.value = text
    field.dispatchEvent(new Event('input'))
  }
  ;[...page.querySelectorAll('button')].find(({ textContent }) => textContent.trim() === '保存')!.click()
  expect(await added).toEqual({ id: '9', name: '专柜' })
  expect(add).toHaveBeenCalledWith({ name: '专柜', account: '6225', status: 1 })
  expect(heard).toHaveBeenCalledWith({ id: '9', name: '专柜', status: 1 })
})

test('a page that the user has left already does not close another one', async () => {
  const { button, pages, shell, heard } = await open('?id=1', {})
  button('保存')!.click()
  await vi.waitFor(() => expect(heard).toHaveBeenCalled())
  await shell.open('edit')
  await new Promise((done) => setTimeout(done, 1500))
  expect(pages()).toEqual(['list', 'edit', 'edit'])
})

test('a refused save unlocks the form, and the list loads again', async () => {
  const save = vi.fn(async () => answer(500))
  const { button, pages, heard } = await open('?id=1', { save })
  button('保存')!.click()
  await vi.waitFor(() => expect(save).toHaveBeenCalledTimes(1))
  await flushPromises()
  button('保存')!.click()
  await vi.waitFor(() => expect(save).toHaveBeenCalledTimes(2))
  expect(heard).toHaveBeenCalledWith()
  expect(pages()).toEqual(['list', 'edit'])
})

test('a record that did not come cannot be saved, only asked for again', async () => {
  vi.spyOn(console, 'error').mockReturnValueOnce()
  const detail = vi
    .fn()
    .mockRejectedValueOnce(new Error('no network'))
    .mockResolvedValue(answer(200, { id: '1', name: '盒子', status: 2 }))
  const { button } = await open('?id=1', { detail })
  expect(button('保存')).toBeUndefined()
  button('重新加载')!.click()
  await vi.waitFor(() => expect(button('保存')).toBeDefined())
  expect(document.querySelector<HTMLInputElement>('[data-path=edit] input')!.value).toBe('盒子')
})

test('what is stopped stays so, even if only its row in the list tells it', async () => {
  const save = vi.fn(async () => answer(200))
  const row = encodeURIComponent(`~${JSON.stringify({ id: '1', name: '盒子', status: 2 })}`)
  const { button } = await open(`?id=1&detail=${row}`, {
    save,
    detail: async () => answer(200, { id: '1', name: '盒子' }),
  })
  button('保存')!.click()
  await vi.waitFor(() => expect(save).toHaveBeenCalledWith({ id: '1', name: '盒子', status: 2 }))
})
