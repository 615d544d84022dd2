import { readFileSync, readdirSync } from 'node:fs'
import { basename } from 'node:path'
import { expect, inject, test } from 'vitest'
import { pages, queries } from './queries'
import { openSweep, operationOf, servers } from './watch'

/** The operations that forms do without, and why. With a page before it, only that form does. */
const optional: Record<string, string> = {
  '/api/Common/GetCategorySelect': 'an item keeps its category',
  '/api/CustomerPoints/GetPointsRuleDetails': 'the order uses no points',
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

const textOf = (file: string) => readFileSync(`src/${file}`, 'utf8')
const tagsIn = (text: string) =>
  [...text.matchAll(/<([a-z][\w-]+)/gi)].map(([, tag]) => tag!.replace(/\B[A-Z]/g, '-$&').toLowerCase())
/** `editor-page` and the frames that are made of it. */
const frames = readdirSync('src', { recursive: true, encoding: 'utf8' })
  .filter((file) => file.endsWith('.vue') && tagsIn(textOf(file)).includes('editor-page'))
  .map((file) => basename(file, '.vue'))
const forms = pages.filter((path) =>
  tagsIn(textOf(`${path}.vue`)).some((tag) => ['editor-page', ...frames].includes(tag)),
)

const GROUP = 12
const groups = Array.from({ length: Math.ceil(forms.length / GROUP) }, (_, at) =>
  forms.slice(at * GROUP, (at + 1) * GROUP),
)

test.for(groups.map((pages) => [pages[0]!, pages.at(-1)!, pages] as const))(
  'nothing is saved while a form lacks one of its answers, from %s to %s',
  { timeout: 20 * inject('patience') },
  async ([, , pages]) => {
    const { phone, rest } = await openSweep()
    let asked = new Set<string>()
    let refused = ''
    await phone.route(servers, (route) => {
      const operation = operationOf(route.request())
      asked.add(operation)
      return operation === refused
        ? route.fulfill({ json: { code: 500, msg: '操作失败', data: null } })
        : route.continue()
    })
    /** Whether the form can be saved if the server refuses this operation. */
    async function canBeSaved(path: string, operation = '') {
      refused = operation
      await phone.evaluate(async ({ path, query }) => void (await shell.openPage(path, query)), {
        path,
        query: queries[path] ?? {},
      })
      await rest()
      const buttons = phone.locator('.page.on-top .editor > .vnx-bottom-inset:not(:has([role=alert])) > button:enabled')
      const count = await buttons.count()
      await phone.evaluate(async () => void (await shell.relaunch('pages/error/index')))
      return count > 0
    }

    const found: string[] = []
    for (const path of pages) {
      asked = new Set()
      if (!(await canBeSaved(path))) found.push(`${path} can't be saved at all`)
      const needed = (operation: string) =>
        /^\/api\//i.test(operation) && !optional[operation] && !optional[`${path} ${operation}`]
      for (const operation of asked)
        if (needed(operation) && (await canBeSaved(path, operation)))
          found.push(`${path} can be saved without ${operation}`)
    }
    expect(found).toEqual([])
  },
)
