/*
 * Opens small pages on the app's page stack, sends refresh events and counts which requests
 * follow. Together the tests fix when a record is loaded again: by an event for the page in sight
 * and the one below it, or by the return of the user. They also fix where a failure of such a
 * reload may be told: on the record's own page, not in a message that would look like the answer
 * to the user's change.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { startPages } from '@/components/testing'
import { ok } from '@/services/testing'
import { goBack, usePage } from '@/shell'
import { useRecord } from '@/hooks/record'
import { dispatchRefreshEvent, useRefreshEvent } from '@/hooks/refresh-event'
import { post } from '@/utils/request/operation'

test('a change renews the record in sight and the next one below; deeper ones follow when they are shown again', async () => {
  const asked: unknown[] = []
  const load = async (id: unknown) => (asked.push(id), ok(id))
  const detail = defineComponent(() => {
    const { id } = usePage().query
    const { record } = useRecord(() => load(id), { refreshOn: ['goodPage'] })
    return () => h('p', String(record.value))
  })
  const { open } = await startPages({ home: detail, detail })
  for (const id of ['1', '2', '3']) await open(`detail?id=${id}`)
  // The first loads are forgotten, so that only what the events cause is counted from here.
  asked.length = 0

  dispatchRefreshEvent('goodPage')
  dispatchRefreshEvent('goodPage')
  // Page 3 is in sight and page 2 lies right below it, so two events make four requests. They are
  // sorted because their order doesn't matter.
  expect(asked.toSorted()).toEqual(['2', '2', '3', '3'])
  await goBack()
  await goBack()
  // Page 1 has missed two events but makes up for them with a single request. Page 2 was renewed
  // while it lay below, so the return to it adds nothing before the '1'.
  await vi.waitFor(() => expect(asked.slice(4)).toEqual(['1']))
})

test('a record in use is asked for again when the user comes back to it, and stays in use meanwhile', async () => {
  const states = new Set<string>()
  // Each request takes one answer away, so the number left tells how many were made. Both failures
  // have the code 500, yet after the first the record has to stay ready with ¥90.
  const answers = [
    ok('¥100'),
    ok('¥90'),
    { code: 500, msg: '网络不佳', data: null },
    { code: 500, msg: '已删除', data: null },
  ]
  const detail = defineComponent(() => {
    const { record, state, gone } = useRecord(async () => answers.shift(), { refreshOn: ['goodPage'] })
    return () => (states.add(state.value), h('p', `${state.value} ${record.value} ${gone.value}`))
  })
  const blank = { render: () => null }
  const { open } = await startPages({ home: detail, form: blank, dialog: blank }, { dialog: { transparent: true } })
  const shown = () => document.querySelector('[data-path=home] p')!.textContent.trim()
  await vi.waitUntil(() => shown() === 'ready ¥100')
  // A transparent page leaves the one below in sight, so the return from it may not use up an
  // answer. The first check in the loop would notice: it wants 3 of the 4 left.
  await open('dialog')
  await goBack()
  for (const [at, next] of ['ready ¥90', 'ready ¥90', 'outdated ¥90 已删除'].entries()) {
    await open('form')
    expect(answers).toHaveLength(3 - at)
    await goBack()
    await vi.waitFor(() => expect(shown()).toBe(next))
    expect(answers).toHaveLength(2 - at)
  }
  expect([...states]).toEqual(['loading', 'ready', 'outdated'])
})

test.each([
  ['at once, as from a saved form', 0, 1],
  ['later, when colleagues may have changed it again', 5000, 2],
])(
  'a record that was changed on a page over it is asked for once, and anew if the user comes back %s',
  async (_, ms, times) => {
    const load = vi.fn(async () => ok('1'))
    const detail = defineComponent(() => {
      const { record } = useRecord(load, { refreshOn: ['goodPage'] })
      return () => h('p', String(record.value))
    })
    const { open } = await startPages({ home: detail, form: { render: () => null } })
    await open('form')
    load.mockClear()
    dispatchRefreshEvent('goodPage')
    // The event has already asked for the record below the form, which is one call. A return after
    // 0 ms adds none; after 5000 ms that answer is too old and a second call follows. Only the
    // clock is moved, nothing waits.
    const later = performance.now() + ms
    vi.spyOn(performance, 'now').mockReturnValue(later)
    await goBack()
    vi.restoreAllMocks()
    expect(load).toHaveBeenCalledTimes(times)
  },
)

test.each([
  ['that the user may no longer see, changed in a form over its page', 'form', 100401, '暂无权限'],
  ['that the user may no longer see, changed right on its page', 'home', 100401, '暂无权限'],
  ['that is gone, such as the parcel of a cancelled order', 'form', 500, '该物流单已删除'],
])('a record %s says so on its page, not as the answer to the change', async (_, path, code, msg) => {
  // The body of a `Response` can be read only once, so each request gets a new one.
  const server = vi.fn(async () => new Response(JSON.stringify({ code: 200, msg: 'ok', data: { id: '1' } })))
  vi.stubGlobal('fetch', server)
  const detail = defineComponent(() => {
    const { state, gone } = useRecord(post('/api/Order/GetOrderDetail'), { refreshOn: ['salePage'] })
    return () => h('p', state.value + gone.value)
  })
  const blank = { render: () => null }
  const { open, top } = await startPages({ home: detail, form: blank, 'pages/modal/confirm': blank })
  const shown = () => document.querySelector('[data-path=home] p')!.textContent
  await vi.waitUntil(() => shown() === 'ready')
  if (path !== 'home') await open(path)
  server.mockImplementation(async () => new Response(JSON.stringify({ code, msg, data: null })))
  dispatchRefreshEvent('salePage')
  await vi.waitUntil(() => shown() === `outdated${msg}`)
  // The confirm page is registered above, so a dialog about the refusal could open, and would then
  // be on top instead of `path`.
  expect(top()!.route.path).toBe(path)
  // Two pieces mean that the message occurs exactly once in the document: in the record's own
  // paragraph and in no toast.
  expect(document.body.textContent!.split(msg)).toHaveLength(2)
  vi.unstubAllGlobals()
})

test('a list that fails to load again after a change does not say so as the answer to it', async () => {
  const msg = '系统繁忙'
  const server = vi.fn(async () => new Response(JSON.stringify({ code: 500, msg, data: null })))
  vi.stubGlobal('fetch', server)
  const ask = post('/api/Order/GetOrderList')
  const list = defineComponent(() => (useRefreshEvent('sale', () => void ask()), () => null))
  await startPages({ home: list })
  const asked = async (change: () => unknown) => {
    change()
    await flushPromises()
    return [server.mock.calls.length, document.body.textContent!.includes(msg)]
  }
  expect(await asked(() => dispatchRefreshEvent('sale'))).toEqual([1, false])
  // The counterpart: the same request made directly does show its message, so the silence before
  // is due to the event and not to a message that never appears.
  expect(await asked(() => ask())).toEqual([2, true])
  vi.unstubAllGlobals()
})
