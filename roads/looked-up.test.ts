/*
 * Fills in three kinds of new record, sends each through loseAnswer and then takes '去核对', the
 * offer to go and look. The record must then stand on another page, on screen without scrolling. A
 * last test does the same with an order that has a payment code, and follows the list's menu to
 * the note on where that code is opened. The seeded merchant supplies the customer and the waiting
 * item that the forms refer to.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { type Query, toUrl } from '@/shell/address'
import { inDays } from '@/utils/day'
import { seededWorld } from '../sandbox/seed/world'
import { waitingItems } from '../sandbox/store/settlements'
import { addPhoto, agree, back, collect, open, press, row, showsAt, tapAt } from './hands'
import { loseAnswer, openPhone, openSignedIn, pageOnTop } from './phone'

// Where the app can't find out what has become of a new record, the user looks himself.

const merchant = seededWorld().merchants[0]!
/**
 * The id goes into the address of the follow-up form, the name is what the pickers are searched
 * for; both belong to one customer.
 */
const { customerId, name } = merchant.customers[3]!
const { good, line, order } = waitingItems(merchant)[0]!
/**
 * The options are tapped in order, and the page on top is looked up anew for each. So '腕表', '机械表'
 * goes down two steps of one picker, and the second is not sought before the first is tapped.
 */
async function pick(phone: Page, label: string, ...options: (string | RegExp)[]) {
  await row(phone, label).locator('.picker-layout').tap()
  for (const option of options) await pageOnTop(phone).getByText(option).first().tap()
}

const appraisal = 'authenticate/edit/edit'
test.each<{ page: string; query: Query; operation: string; button: string; fill(phone: Page): unknown; found: string }>(
  [
    {
      page: 'settle/add',
      query: {
        item: {
          customer: { id: good.productProvider, name: '' },
          products: [
            {
              productInfo: { id: good.id, name: good.name, source: {}, saleType: 1 },
              count: line.count,
              costPrice: good.costPrice,
              orderNo: order.showCode,
            },
          ],
        },
      },
      operation: 'AddSettlementOrder',
      button: '确认新增',
      // The customer and the item come with the query, so the date is all that is left to enter.
      async fill(phone) {
        await row(phone, '结款时间').locator('.picker-layout').tap()
        await phone.locator(`[aria-label="${inDays(-40)}"]`).tap()
        await tapAt(phone, '', '确定')
      },
      found: good.name,
    },
    {
      page: appraisal,
      query: { type: 2 },
      operation: 'AddExternalAppraisal',
      button: '确认新增',
      // '日志型 36' is typed here and sought again as found; the two must stay the same.
      async fill(phone) {
        await tapAt(phone, appraisal, '鉴定中')
        await row(phone, '鉴定周期').getByRole('textbox').fill('3')
        await pick(phone, '鉴定客户', name)
        await tapAt(phone, appraisal, '添加外部商品')
        await addPhoto(phone, 'authenticate/edit/out-product')
        await row(phone, '名称').getByRole('textbox').fill('日志型 36')
        await pick(phone, '品牌', '劳力士')
        await pick(phone, '品类', '腕表', '机械表')
        await press(phone, '确认添加')
      },
      found: '日志型 36',
    },
    {
      page: 'customer/edit-follow-type',
      query: { customerId },
      operation: 'AddCustomerFollowinfo',
      button: '保存',
      async fill(phone) {
        await row(phone, '跟进内容').getByRole('textbox').fill('约了今晚看包')
        await pick(phone, '跟进类型', '电话回访')
      },
      found: '约了今晚看包',
    },
  ],
)('$page: the page to look at shows the record at once', async ({ page, query, operation, button, fill, found }) => {
  const phone = await openSignedIn('boss', toUrl(`pages/${page}`, query))
  await fill(phone)
  await loseAnswer(phone, operation, () => press(phone, button, page))
  await agree(phone, '去核对')
  // The form itself is ruled out by the end of its data-path. Otherwise the text just typed there
  // could pass for the record.
  const record = phone.locator(`.page.on-top:not([data-path$="${page}"])`).getByText(found).first()
  await record.waitFor()
  // boundingBox doesn't scroll, so this measures where the record stands on arrival. In a window
  // 800 high its lower edge has to be above 700.
  const { y, height } = (await record.boundingBox())!
  expect(y + height).toBeLessThan(phone.viewportSize()!.height - 100) // above the button at the bottom
})

test('who has found his order himself reads where its payment code is', async () => {
  const [list, form] = ['find-goods/list/list', 'find-goods/edit/edit']
  const phone = await openPhone('sandbox', { user: 'boss' })
  await open(phone, list)
  await tapAt(phone, list, '新增')
  await pick(phone, '客户', name)
  for (const [label, text] of Object.entries({
    客户预算: '60000',
    定金: '80',
    '找货周期(天)': '30',
    名称: 'Chanel 方胖子 手提包',
  }))
    await row(phone, label, form).getByRole('textbox').fill(text)
  await addPhoto(phone, form)
  await pick(phone, '成色', /^SA/)
  await row(phone, '品牌', form).getByText('香奈儿').waitFor()
  // The amount paid by code equals the '定金' of 80 entered above.
  await collect(phone, form, { code: 80 })
  await loseAnswer(phone, 'AddDepositMatch', () => press(phone, '确认新增', form))
  await agree(phone, '去核对')
  // The name was typed with blanks and is expected without them, here and at the end.
  await showsAt(phone, list, 'Chanel方胖子手提包')
  await back(phone, list)
  await phone.getByRole('menuitem', { name: '已在列表中' }).tap()
  await showsAt(phone, 'modal/confirm', '收款码请在单据详情中打开')
  await agree(phone, '知道了')
  await showsAt(phone, list, 'Chanel方胖子手提包')
})
