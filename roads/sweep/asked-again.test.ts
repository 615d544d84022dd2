import { expect, test } from 'vitest'
import { declaredChanges } from '../../tools/lint/declared-changes.mjs'
import { goThrough, openSweep, patient } from './driver'
import { pagesWith, queries } from './queries'
import { samplesFor } from './records'

declare global {
  const refresh: (kind: string) => void
}

/** What open pages don't ask for again after a change, and why. With a page before it, only that page doesn't. */
const steady: Record<string, string> = {
  '/api/FormConfig/GetConfigListById': 'settings load when a page opens',
  '/api/Product/GetProductFlowConfigInfo': 'the same',
  '/api/ModuleAction/GetPowerInfoByUser': 'rights are asked for by their store',
  '/api/SaleChannel/GetSaleChannelSelect': 'offers filters',
  '/api/ShopUser/GetChooseUserList': 'the same',
  '/api/Warehouse/GetWarehouseSelect': 'the same',
  '/api/B2BProducts/SearchProductList': 'goods of others, which nobody in the shop changes',
  '/api/B2BProducts/ImgSearchProductList': 'the same',
  '/api/B2BProducts/GetExposureList': 'the same',
  '/api/B2BProducts/GetProductdetails': 'the same',
  '/api/B2BProducts/GetShopDetails': 'the same',
  '/api/Product/GetSKUNew': 'the same for all merchants',
  '/api/Product/GetSearchDetailsNew': 'the same',
  '/api/Product/GetRecycledList': 'marks what was restored',
  '/api/QualityOrder/GetQualityOrderLogs': 'a history, opened from what it tells of',
  '/api/PeerAllocation/GetAllocationInfo': 'a batch keeps its goods',
  '/api/PeerAllocation/GetSetStorageInfo': 'a batch was taken in once',
  'pages/chat/index /IM/api/User/GetUserInfo': 'the chat hears of changes by itself',
  'pages/chat/single-chat /IM/api/User/GetUserInfo': 'the same',
  'pages/chat/user-detail /IM/api/User/GetUserInfo': 'the same',
  'pages/good/batch/batch-print /api/Product/GetProductDataList': 'the chosen goods stay',
  'pages/good/batch/batch-print /api/Warehouse/GetWarehouseSelectList': 'the same',
  'pages/good/batch/batch-print /api/TemplatePrint/GetTemplatePrintList': 'asks before it prints',
}

/** Whose changes show in these answers, where it isn't said by the part of the server that answers. */
const others: Record<string, string[]> = {
  '/api/Order/GetOrderListStats': ['sale', 'profit'],
  '/api/CustomerPoints/GetPointsDetailsNew': ['customerPage'],
  '/api/Warehouse/GetWarehouseList': ['warehouse', 'good'],
  '/api/Warehouse/GetWarehouseSelectList': ['good'],
  '/Api/MaintainProject/GetMaintainOrganizations': ['maintainer'],
  '/IM/api/User/GetUserInfo': ['profile'],
  'GET /price/api/Home/HistoryViewList': ['officialPrice'],
  'GET /price/api/Home/HistoryUploadList': ['officialPhoto'],
  '/market/api/SearchMarket/GetNewSearchMarketList': ['marketPrice'],
}

/** Operations of the same part of the server read and change the same records. */
const partOf = (operation: string) => operation.slice(0, operation.lastIndexOf('/')).toLowerCase()
/** The kind that most changes of a part tell of. */
function kindOf(part: string) {
  const kinds = declaredChanges.filter(({ path }) => partOf(path) === part).map(({ kind }) => kind)
  const count = (one: string) => kinds.filter((kind) => kind === one).length
  return kinds.toSorted((a, b) => count(b) - count(a)).slice(0, 1)
}
/** The kinds of records that a question is about. The chat hears of changes by itself. */
const kindsOf = (question: string) => {
  const [operation] = question.split('?')
  return others[operation!] ?? (operation!.startsWith('/IM/') ? [] : kindOf(partOf(operation!)))
}

const lists =
  /<(summary-list|service-list|list-page|data-list|dictionary-list|level-list|ledger-page|detail-page|order-receipt|load-state|load-block)\b/
/** Who picks a record closes the page before anything changes. The user's account stays open while its rows are saved. */
const paths = [...pagesWith(lists).filter((path) => !path.startsWith('pages/picker-pages/')), 'pages/account/index']
const records = samplesFor('boss')
/** The pages with their props: records in each of their states, of which some ask for more than others. */
const shown = paths.flatMap((path) => {
  const ids = records.filter((record) => record.path === path).map(({ id }) => id)
  return (ids.length ? ids : [undefined]).map((id) => ({ path, query: { ...queries[path], ...(id && { id }) } }))
})

test('lists and records ask again for what has changed', patient, async () => {
  const stale: string[] = []
  const checked = await goThrough(shown, async () => {
    const { phone, rest, open, takeAsked } = await openSweep()
    /** What is asked while something happens, as far as somebody in the shop can change it. */
    async function askedBy(event: () => Promise<unknown>) {
      takeAsked()
      await event()
      await rest()
      // Figures are asked for once the rows are drawn, which takes a while on a busy machine.
      await phone.evaluate(() => new Promise((done) => requestAnimationFrame(() => setTimeout(done))))
      await rest()
      const asked = takeAsked().map(({ operation, url, body }) => `${operation}?${body ?? new URL(url).search}`)
      return [...new Set(asked)].filter((question) => kindsOf(question).length)
    }
    /** Notes what is asked now, but not again once it has changed. Answers what is asked. */
    async function check(path: string, open: () => Promise<unknown>) {
      const first = await askedBy(open)
      for (const kind of new Set(first.flatMap(kindsOf))) {
        const again = await askedBy(() => phone.evaluate((kind) => refresh(kind), kind))
        const missing = first.filter((question) => kindsOf(question).includes(kind) && !again.includes(question))
        const operations = new Set(missing.map((question) => question.split('?')[0]!))
        const unexpected = [...operations].filter((one) => !steady[one] && !steady[`${path} ${one}`])
        stale.push(...unexpected.map((operation) => `${path} ${operation} after a change of ${kind}`))
      }
      return first
    }

    const withTabs = new Set<string>()
    return async ({ path, query }) => {
      const asked = await check(path, () => open(path, query))
      const tabs = phone.locator(`[data-path="${path}"] .detail [role=tab]`)
      // What stands behind a tab is the same in each state of a record.
      for (let at = 1, { length } = withTabs.has(path) ? [] : await tabs.all(); at < length; at++)
        asked.push(...(await check(path, () => tabs.nth(at).evaluate((tab: HTMLElement) => tab.click()))))
      withTabs.add(path)
      return asked
    }
  })
  expect(checked.length).toBeGreaterThan(shown.length / 2)
  expect(stale).toEqual([])
})
