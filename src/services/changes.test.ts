/*
 * Checks which keys go out when a record changes, so that an edit of the `kinds` table can neither
 * drop a page that must load again nor make a long list lose its place. The first tests trigger
 * `refresh`, `refreshPages` or `removes` and read the keys through `heardOf`. The last one reads
 * the source text of the services instead: it compares the key that an operation declares with the
 * usual one for its path, and looks for operations that sound like a change but declare none. Its
 * paths are relative, so the tests have to run from the project root.
 */
import { readFileSync, readdirSync } from 'node:fs'
import { basename, dirname } from 'node:path'
import { expect, test, vi } from 'vitest'
import { GlobalEvents } from '@/configs/events'
import { bus } from '@/shell'
import { declaredChanges } from '../../tools/lint/declared-changes.mjs'
import { type RefreshKey, refresh, refreshPages, removes } from './changes'
import { ok } from './testing'

/** The keys that the pages hear of while something happens. */
async function heardOf(event: () => unknown) {
  const heard = vi.fn()
  const stop = bus.on(GlobalEvents.REFRESH_EVENT, heard)
  await event()
  stop()
  // Only the first event counts, and of it the first argument, the keys. If nothing was sent, this
  // throws and the test fails.
  return heard.mock.calls[0]![0]
}

// For example, `settlement` gives settlement, settlementPage, good, goodPage and customerPage: the
// customer's page loads again, while `customer`, to which the list listens, is missing.
test.for<[RefreshKey, RefreshKey, RefreshKey]>([
  ['customerPage', 'customerPage', 'customer'],
  ['settlement', 'customerPage', 'customer'],
  ['purchaseReturn', 'customerPage', 'customer'],
  ['appraisal', 'customerPage', 'customer'],
  ['otherCost', 'goodPage', 'good'],
  ['quality', 'goodPage', 'good'],
  ['tag', 'goodPage', 'good'],
  ['customer', 'salePage', 'sale'],
  ['customer', 'goodPage', 'good'],
  ['good', 'salePage', 'sale'],
])('a change of %s shows on %s and leaves the place in the list of %s', async ([changed, page, list]) => {
  const keys = await heardOf(() => refresh(changed))
  expect(keys).toContain(page)
  expect(keys).not.toContain(list)
})

// Rows name the least that must be told; further keys are allowed. `refresh` looks only one level
// deep: that `afterSale` lists `sale` doesn't bring along what `sale` lists, so the table has to
// name `settlement` for both.
test.for<[RefreshKey, ...RefreshKey[]]>([
  ['sale', 'good', 'reservationPage', 'sourcingPage', 'settlement', 'count'],
  ['reservation', 'good', 'goodPage', 'allocation'],
  ['afterSale', 'good', 'salePage', 'reservation', 'sourcing', 'settlement', 'count'],
  ['purchaseReturn', 'good', 'goodPage', 'transferPage', 'allocation', 'count'],
  ['transfer', 'good', 'goodPage', 'parcel', 'count'],
  ['parcel', 'sale', 'afterSale', 'transfer', 'purchaseReturn', 'count'],
  ['count', 'good', 'goodPage'],
  ['appraisal', 'good', 'goodPage', 'profit', 'count'],
  ['maintenance', 'good', 'profit', 'count'],
  ['settlement', 'good', 'goodPage'],
  ['collection', 'salePage', 'reservation', 'sourcing', 'afterSalePage', 'goodPage', 'customerPage'],
])('after a change of %s nobody sells, moves, counts, settles or collects by old values', async ([changed, ...shown]) =>
  expect(await heardOf(() => refresh(changed))).toEqual(expect.arrayContaining(shown)),
)

test('who comes back to the app reads the order as it is now, and stays where he was in a list', async () => {
  const keys = await heardOf(refreshPages)
  expect(keys).toContain('salePage')
  // The goods of a count and of a batch for a peer are long lists, too.
  for (const list of ['sale', 'count', 'allocation']) expect(keys).not.toContain(list)
})

test.each([
  ['of a deleted record loads no more', ok(null), false],
  ['stays, and loads again, if the deletion was refused', { code: 500, msg: '', data: null }, true],
])('the page %s', async (_, answer, loads) => {
  // `gift` has nothing that changes along with it, so only its own keys matter: a success leaves
  // out `giftPage`, a refusal sends both.
  const keys = await heardOf(() => removes('gift', async () => answer)())
  expect([keys.includes('gift'), keys.includes('giftPage')]).toEqual([true, loads])
})

/** The operations that change something else than most operations of their part of the server. */
const others: Record<string, RefreshKey> = {
  AddPurchaseRecord: 'officialPurchase',
  SaveProductTags: 'tag',
  AddPointsDetailedNew: 'customerPage',
  RevokePoints: 'customerPage',
  AddCustomerTag: 'customerPage',
  AddCustomerAssist: 'customerPage',
  AddMaintainOrganization: 'maintainer',
  UpdMaintainOrganization: 'maintainer',
  DelMaintainOrganization: 'maintainer',
  SaveMaintainSTSetting: 'settings',
  AddOuterMaintain: 'newOutsideMaintenance',
  SaveMerchantInfo: 'profile',
  SetStorage: 'receivedAllocation',
}

/** Operations that are named like a change, but change nothing that another open page shows. */
const unseen = [
  'AddApplicationInfo',
  'AddFenAdRegInfo',
  'AddPointRuleNew',
  'AddProductDraft',
  'AddRecruitmentInfo',
  'AddSearchSkuFeedback',
  'AddUserVisitRecord',
  'DelUserSearchLog',
  'DeleteHistoryUpload',
  'DeleteKeywordRecord',
  'FindAnalyse',
  'ModifyPrice',
  'ModifyProductFlowConfig',
  'SaveLogisticsInfo',
  'UpdateMyPwd',
  'UpdateUserClientId',
]

test('an operation says that it changes what its part of the server keeps, so that pages with it load again', () => {
  const text = readdirSync('src/services')
    .map((file) => readFileSync(`src/services/${file}`, 'utf8'))
    .join('\n')
  // Lower case makes paths that differ only in their capitals count as one part.
  const declared = declaredChanges.map(({ kind, path }) => ({
    kind,
    part: dirname(path).toLowerCase(),
    name: basename(path),
  }))
  // The kind that most operations of a part declare, leaving out the exceptions in `others`. With
  // `good`, `tag`, `good` the sort puts `good` first, as it occurs twice.
  const kindOf = (part: string) => {
    const kinds = declared.filter((one) => one.part === part && !others[one.name]).map(({ kind }) => kind)
    return kinds.toSorted(
      (a, b) => kinds.filter((kind) => kind === b).length - kinds.filter((kind) => kind === a).length,
    )[0]
  }
  // An empty list would pass the next check without having compared anything.
  expect(declared.length).toBeGreaterThan(100)
  expect(declared.filter(({ kind, part, name }) => kind !== (others[name] ?? kindOf(part)))).toEqual([])

  // The first capitalised word: `AddCustomerTag` gives `Add`. Verbs that occur among the declared
  // changes mark a name as a change below.
  const verbOf = (name: string) => /^[A-Z][a-z]+/.exec(name)?.[0]
  const verbs = new Set(declared.map(({ name }) => verbOf(name)))
  const changing = [...text.matchAll(/'\/api\/\w+\/(\w+)'/gi)]
    .map(([, name]) => name!)
    .filter((name) => verbs.has(verbOf(name)))
  const silent = changing.filter((name) => !declared.some((one) => one.name === name))
  // Compares in both directions: a new silent operation fails, and so does an entry of `unseen`
  // that no longer applies. The list must stay sorted and free of duplicates.
  expect([...new Set(silent)].toSorted()).toEqual(unseen)
})
