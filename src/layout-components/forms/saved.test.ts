import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { h, reactive } from 'vue'
import { startPages, tap } from '@/components/testing'
import { useForm } from '@/hooks/edited'
import { toChoices } from '@/models/role'
import { type SaveOptions, useSave } from '@/hooks/save'
import { showSuccess } from '@/hooks/success'
import { ok } from '@/services/testing'
import { usePage } from '@/shell'
import type { ApiResponse } from '@/utils/request/types'
import { showToast } from '@/utils/toast'

const empty = { render: () => null }

test.each([
  ['closes', undefined, 'close', 'home'],
  ['makes way for its success page', 'success', 'replace', 'success'],
] as const)('a form that was saved under another page %s once the user is back', async (_, success, leaving, after) => {
  let answer = () => {}
  const send = vi.fn(() => new Promise<ApiResponse>((resolve) => (answer = () => resolve(ok(null)))))
  const form = {
    setup() {
      const page = usePage()
      const { save } = useSave({
        send,
        done: success && (() => showSuccess(page, success as never)),
      })
      return () => h('button', { onClick: () => save() }, '保存')
    },
  }
  const shell = await startPages({ home: empty, form, viewer: empty, success: empty })
  await shell.open('form')
  await tap('保存', '保存')
  expect(send).toHaveBeenCalledOnce()
  await shell.open('viewer')
  const leave = vi.spyOn(shell, leaving)
  answer()
  await vi.waitFor(() => expect(leave).toHaveBeenCalledOnce(), 5000)
  await leave.mock.results[0]!.value
  expect(shell.top()!.route.path).toBe('viewer')
  await shell.back()
  await vi.waitFor(() => expect(shell.top()!.route.path).toBe(after))
})

test('a saved form whose success page cannot be loaded says that it is saved', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const form = {
    setup() {
      const page = usePage()
      return () => h('button', { onClick: () => showSuccess(page, 'success' as never, {}, '开单成功') }, '保存')
    },
  }
  const shell = await startPages({ home: empty, form, success: undefined as never })
  await shell.open('form')
  await tap('保存')
  await vi.waitFor(() => expect(document.body.textContent).toContain('开单成功'), 5000)
})

test('a double tap sends once, also while the first tap still checks what was entered', async () => {
  const checks: (() => void)[] = []
  const send = vi.fn(async () => ok(null))
  const form = {
    setup() {
      const check = () => new Promise<boolean>((resolve) => checks.push(() => resolve(true)))
      const { save } = useSave({ check, send, stays: true })
      return () => h('button', { onClick: () => save() }, '保存')
    },
  }
  await startPages({ form })
  await tap('保存', '保存')
  for (const pass of checks) pass()
  await flushPromises()
  expect(send).toHaveBeenCalledOnce()
})

const breaks = () => {
  throw new TypeError("can't read 'id' of undefined")
}
test.each<[string, Partial<SaveOptions<unknown, void>>, string]>([
  ['while it is checked', { check: breaks }, '操作未完成，请重试'],
  ['before anything is sent', { send: breaks }, '操作未完成，请重试'],
  [
    'after the user was told why',
    {
      send() {
        showToast({ message: '库存不足' })
        return breaks()
      },
    },
    '库存不足',
  ],
])('a save that breaks off %s is never silent, and can be tried again', async (_, options, message) => {
  vi.spyOn(console, 'error').mockReturnValue()
  const tries = vi.fn()
  const form = {
    setup() {
      const { save, busy } = useSave({ send: async () => ok(null), ...options })
      return () => h('button', { onClick: () => busy.value || (tries(), save()) }, '保存')
    },
  }
  await startPages({ form })
  for (const time of [1, 2]) {
    await tap('保存')
    await flushPromises()
    expect([tries.mock.calls.length, document.body.textContent.trim()]).toEqual([time, `保存${message}`])
  }
})

test('what breaks off after a save reports no failure: the user would enter the same again', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const form = {
    setup() {
      const { save } = useSave({ send: async () => ok(null), done: breaks })
      return () => h('button', { onClick: () => save() }, '保存')
    },
  }
  const shell = await startPages({ home: empty, form })
  await shell.open('form')
  await tap('保存')
  await vi.waitFor(() => expect(document.body.textContent).toContain('操作成功'))
  await vi.waitFor(() => expect(shell.top()!.route.path).toBe('home'), 5000)
})

test('what the user has entered is checked once more beside what a colleague has changed meanwhile', async () => {
  const values = reactive({ deposit: 5, budget: 9 })
  const load = vi.fn(async () => ok({ deposit: 5, budget: 9 }))
  const edit = vi.fn(async () => ok(null))
  const form = {
    setup() {
      const check = () => values.deposit <= values.budget
      const { save } = useForm(values, { load, read: (record) => record, check, edit, stays: true })
      return () => h('button', { onClick: () => save() }, '保存')
    },
  }
  const shell = await startPages({ home: empty, form })
  await shell.open('form')
  await vi.waitFor(() => expect(load).toHaveBeenCalledOnce())
  values.deposit = 8
  load.mockResolvedValue(ok({ deposit: 5, budget: 6 }))
  await tap('保存')
  await vi.waitFor(() => expect(values).toEqual({ deposit: 8, budget: 6 }))
  expect(edit).not.toHaveBeenCalled()
  values.deposit = 6
  await tap('保存')
  await vi.waitFor(() => expect(edit).toHaveBeenCalledOnce())
})

test('a renewal of the page during a save replaces neither what the user has chosen nor what a colleague has', async () => {
  const values = reactive({ labels: ['老客'] })
  const load = vi.fn(async () => ok({ labels: ['老客'] }))
  const saved = vi.fn()
  let renew = () => {}
  const form = {
    setup() {
      const edit = async () => (saved([...values.labels]), ok(null))
      const { save, reload } = useForm(values, { load, read: (record) => record, edit, stays: true })
      renew = () => void reload()
      return () => h('button', { onClick: () => save() }, '保存')
    },
  }
  const shell = await startPages({ home: empty, form })
  await shell.open('form')
  await vi.waitFor(() => expect(load).toHaveBeenCalledOnce())
  const answers: (() => void)[] = []
  load.mockImplementation(() => new Promise((done) => answers.push(() => done(ok({ labels: ['老客', '送货'] })))))
  renew()
  values.labels = ['老客', '常买爱马仕']
  await tap('保存')
  for (const answer of answers) {
    answer()
    await flushPromises()
  }
  expect(saved).toHaveBeenCalledExactlyOnceWith(['老客', '常买爱马仕', '送货'])
})

test('what was saved without an answer and is corrected then is no change of a colleague', async () => {
  const values = reactive({ memo: '' })
  const load = vi.fn(async () => ok({ memo: '' }))
  const edit = vi.fn(async () => ok(null)).mockRejectedValueOnce(new Error('no answer'))
  vi.spyOn(console, 'error').mockReturnValueOnce()
  const form = {
    setup() {
      const { save } = useForm(values, { load, read: (record) => record, edit, stays: true })
      return () => h('button', { onClick: () => save() }, '保存')
    },
  }
  const shell = await startPages({ home: empty, form, 'pages/modal/confirm': empty })
  await shell.open('form')
  await vi.waitFor(() => expect(load).toHaveBeenCalledOnce())
  values.memo = '周六来取'
  await tap('保存')
  await vi.waitFor(() => expect(edit).toHaveBeenCalledOnce())
  load.mockResolvedValue(ok({ memo: '周六来取' }))
  values.memo = '周日来取'
  await tap('保存')
  await vi.waitFor(() => expect(edit).toHaveBeenCalledTimes(2))
  expect(values.memo).toBe('周日来取')
})

test('who leaves a form during a long save and enters the same again saves it only after the first time', async () => {
  const load = vi.fn(async () => ok({ memo: '' }))
  const answers: (() => void)[] = []
  const edit = vi.fn(() => new Promise<ApiResponse>((resolve) => answers.push(() => resolve(ok(null)))))
  const form = {
    setup() {
      const { save } = useForm(reactive({ memo: '' }), { load, read: (record) => record, edit })
      return () => h('button', { onClick: () => save() }, '保存')
    },
  }
  const shell = await startPages({ home: empty, form })
  for (const loadings of [2, 3]) {
    await shell.open('form?id=1')
    await tap('保存')
    await vi.waitFor(() => expect(load).toHaveBeenCalledTimes(loadings))
    await flushPromises()
    if (loadings === 2) await shell.back()
  }
  expect(edit).toHaveBeenCalledOnce()
  answers[0]!()
  await vi.waitFor(() => expect(edit).toHaveBeenCalledTimes(2))
  expect(load).toHaveBeenCalledTimes(4)
})

test.each([
  ['choose other ranges for a role', ['sale_customer_oneself'], '自己相关'],
  ['choose another range and take the right away', [], '（空）'],
])('a conflict is named although its value has no row: two owners %s', async (_, chosen, own) => {
  const rights = (...codes: string[]) => toChoices(new Set(codes), false)
  const values = reactive({ rights: rights() })
  const load = vi.fn(async () => ok({ rights: rights('sale_customer_all', 'sale_bill') }))
  const question = vi.fn()
  const form = {
    setup() {
      const labels = { right: '选项' }
      const { save } = useForm(values, { load, read: (record) => record, labels, edit: async () => ok(null) })
      return () => h('button', { onClick: () => save() }, '保存')
    },
  }
  const confirm = { setup: () => (question(usePage<{ message: string }>().query.message), () => null) }
  const shell = await startPages({ home: empty, form, 'pages/modal/confirm': confirm })
  await shell.open('form')
  await vi.waitFor(() => expect(values.rights).toHaveLength(2))
  values.rights = rights(...chosen, 'sale_bill')
  load.mockResolvedValue(ok({ rights: rights('sale_customer_peer', 'sale_bill', 'sale_order') }))
  await tap('保存')
  await vi.waitFor(() =>
    expect(question).toHaveBeenCalledWith(`其他账号刚刚修改了相同的内容：\n查看客户范围 选项\n对方：同行\n您：${own}`),
  )
})
