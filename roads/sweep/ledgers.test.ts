import { expect, test } from 'vitest'
import { openSweep, patient } from './driver'
import { matchesFile } from './effects'
import { said } from './words'

/** What the test reads of the stored records, by kind. */
interface Stored {
  id: string
  showCode?: string
  customerId?: string
  cause?: number
  amount?: string | number
  events?: { businessType: string }[]
}

/** The records that have the last entry of each kind. */
const lastOfEach = (entries: { kind: unknown; holder: string }[]) => [
  ...new Set(new Map(entries.map(({ kind, holder }) => [kind, holder])).values()),
]

/** What the entries of a list say about their kind, and the numbers of their documents. */
const readEntries = (rows: HTMLElement[]) =>
  rows.map((row) => {
    const [, document = '', number] = /(\S+)[:：] ?([A-Z]{2}\d+)/.exec(row.innerText) ?? []
    return { name: `${row.querySelector('h2, h3')!.textContent} ${document}`.trim(), number }
  })

// Some lists have entries of many kinds, each with a page of its own: the changes of a customer's money and points, and the
// business of customers and goods. After a busy time there is one of each kind, and it must open its own document.
test('each kind of entry opens its document', patient, async () => {
  const { phone, open, openPages, tapOn, takeFaults, closeOthers } = await openSweep({
    prepare: (phone) => phone.request.post('sandbox/settings', { data: { busy: true } }),
  })
  const [merchant]: Record<string, Stored[]>[] = await (await phone.request.get('sandbox/documents')).json()
  const numbers = new Map(
    Object.values(merchant!).flatMap((kind) => (Array.isArray(kind) ? kind.map((one) => [one.id, one.showCode]) : [])),
  )
  const [paying, scoring] = [merchant!.wallet!, merchant!.points!].map((ledger) =>
    lastOfEach(
      ledger.map(({ cause, amount, customerId }) => ({ kind: `${cause} ${Number(amount) > 0}`, holder: customerId! })),
    ),
  )
  const traded = lastOfEach(
    merchant!.goods!.flatMap(({ id, events }) =>
      events!.map(({ businessType }) => ({ kind: businessType, holder: id })),
    ),
  )
  const lists: { path: string; ids?: string[]; entries: string; tab?: string }[] = [
    { path: 'pages/customer/wallet/list', ids: paying, entries: '.ledger-row[role=link]' },
    { path: 'pages/customer/score/list', ids: scoring, entries: '.ledger-row[role=link]' },
    { path: 'pages/lumea/customer-score/list', ids: scoring, entries: '.ledger-row[role=link]' },
    { path: 'pages/customer/detail/detail', ids: paying, entries: '.record:has(.code)', tab: '业务记录' },
    { path: 'pages/good/detail/detail', ids: traded, entries: '.entry.opens', tab: '业务状态' },
  ]

  const faults: string[] = []
  const lines: string[] = []
  for (const { path, ids, entries, tab } of lists) {
    const list = `[data-path="${path}"]`
    const followed = new Set<string>()
    for (const id of ids!) {
      await open(path, { id })
      if (tab) await tapOn(`${list} [role=tab]:has-text("${tab}")`)
      const rows = await phone.locator(`${list} ${entries}`).evaluateAll(readEntries)
      for (const [at, { name, number }] of rows.entries()) {
        if (followed.has(name)) continue
        followed.add(name)
        await tapOn(`${list} ${entries}`, at)
        const [opened, query] = (await openPages()).at(-1)!
        const wanted = number ?? numbers.get(query.id!)
        const shown = await phone.locator(`[data-path="${opened}"]`).innerText()
        if (wanted && !shown.includes(wanted)) faults.push(`${path}, ${name}: ${opened} doesn't show ${wanted}`)
        faults.push(...takeFaults().map((fault) => `${path}, ${name}: ${fault}`))
        lines.push(`${path}, ${name} → ${opened} ${said(query)}`)
        await closeOthers()
      }
    }
  }
  expect.soft(faults).toEqual([])
  await matchesFile('ledgers', lines.toSorted())
})
