/*
 * Checks that a form can't be saved while an answer that it needs is refused. Each form is first
 * opened with all answers, which shows what it asks for and that it can be saved at all. Then it
 * is opened again for each needed operation, with just that one refused. The route reads the
 * shared variable at each request, so it is set before the page opens.
 */
import { expect, test } from 'vitest'
import { goThrough, openSweep, patient } from './driver'
import { formPages, queries } from './queries'
import { operationOf, servers } from './watch'

/** The operations that forms do without, and why. With a page before it, only that form does. */
const optional: Record<string, string> = {
  '/api/Common/GetCategorySelect': 'an item keeps its category',
  '/api/CustomerPoints/GetPointsRuleDetails': 'the order uses no points',
  '/api/CustomerPoints/GetPointsDetailsNew': 'only tells the change that gets lost from those before',
  '/api/CustomerWallet/GetWalletDetails': 'the same',
  '/api/OtherConsumption/GetOtherConsumptionList': 'the same',
  '/api/PurchaseReturn/GetPurchaseReturnList': 'the same',
  '/api/Customers/GetCustomerNameByIds': 'proposes an account',
  '/api/CustomerWallet/GetBalance': 'the wallet pays nothing',
  '/api/MiniProgramSetting/GetB2BSetting': 'is asked again before saving',
  '/api/PurchasingChannels/GetPurchasingChannelsList': 'no channel is offered',
  '/api/Receivables/GetQrSettlementAccounts': 'no payment codes are offered',
  '/api/Region/GetRegionList': 'a shop keeps its region',
  '/api/Shop/GetShopListById': 'is refused for who has left',
  '/Api/AppraisalStocktransfer/GetStocktransferSettings': 'proposes a warehouse',
  '/Api/MaintainProject/GetMaintainSTSettings': 'the same',
  'pages/sell/edit/edit /api/Product/GetProductDataList': 'only warns of goods that have gone',
  'pages/peer-allocation/send/setting /api/FormConfig/GetConfigInfo': "only names the shop's own prices",
}

/**
 * The prefix is matched in either case, but the keys of `optional` must be spelled exactly.
 * GetProductDataList, for instance, is skipped for pages/sell/edit/edit only.
 */
const isNeeded = (path: string, operation: string) =>
  /^\/api\//i.test(operation) && !optional[operation] && !optional[`${path} ${operation}`]

test('nothing is saved while a form lacks one of its answers', patient, async () => {
  const faults = await goThrough(formPages, async () => {
    const { phone, open, takeAsked } = await openSweep()
    let refused = ''
    // The refusal arrives with HTTP status 200, Playwright's default for fulfill: only the code in
    // the body says 500.
    await phone.route(servers, (route) =>
      operationOf(route.request()) === refused
        ? route.fulfill({ json: { code: 500, msg: '操作失败', data: null } })
        : route.continue(),
    )
    /** Whether the form can be saved if the server refuses this operation. */
    async function canBeSaved(path: string, operation = '') {
      refused = operation
      await open(path, queries[path])
      // An inset that contains an alert doesn't count, even if its button is enabled.
      const buttons = phone.locator('.page.on-top .editor > .vnx-bottom-inset:not(:has([role=alert])) > button:enabled')
      return (await buttons.count()) > 0
    }
    return async (path) => {
      const found = (await canBeSaved(path)) ? [] : [`${path} can't be saved at all`]
      // The set is built once, before the first refusal, from what has been asked so far.
      for (const operation of new Set(takeAsked().map(({ operation }) => operation)))
        if (isNeeded(path, operation) && (await canBeSaved(path, operation)))
          found.push(`${path} can be saved without ${operation}`)
      return found
    }
  })
  expect(faults).toEqual([])
})
