/*
 * Opens one customer's form on three phones before any of them saves, so that each starts from the
 * same former state. The first two change different fields and save in turn, and neither may undo
 * the other's change. The third has changed the remark as well, so its save leads to a question,
 * and the server is read at the end to see what stayed.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { seededWorld } from '../../sandbox/seed/world'
import { agree, openTwo, showsAt, tapAt } from '../hands'
import { answerTo, askAs, openSignedIn, pageOnTop } from '../phone'

const { customerId } = seededWorld().merchants[0]!.customers[3]!

test('two colleagues edit one customer: both changes stay, and who changes the same is asked', async () => {
  const form = 'customer/edit/edit'
  const phones = await openTwo(`pages/${form}?id=${customerId}`)
  const [first, second] = phones
  const remark = (phone: Page) => pageOnTop(phone, form).getByPlaceholder('请输入客户备注')
  const wechat = (phone: Page) => pageOnTop(phone, form).getByPlaceholder('请填写微信号')
  const late = await openSignedIn('boss', `pages/${form}?id=${customerId}`, { sharing: first })
  await wechat(first).fill('zihan')
  await remark(second).fill('只收全新')
  await remark(late).fill('周末到店')
  // The saves run one after the other, so the second phone sends its form when the record already
  // has the new wechat, which its own page has never shown.
  for (const phone of phones)
    expect((await answerTo(phone, 'SaveCustomerInfo', () => tapAt(phone, form, '保存'))).code).toBe(200)

  await tapAt(late, form, '保存')
  await showsAt(late, 'modal/confirm', /备注对方：只收全新/)
  // Choosing the other's remark still saves the form, but 周末到店 is dropped, as the last check
  // shows.
  expect((await answerTo(late, 'SaveCustomerInfo', () => agree(late, '保留对方的'))).code).toBe(200)
  const ask = await askAs(first)
  expect(await ask('Customers/GetCustomerInfo', { id: customerId })).toMatchObject({
    wechat: 'zihan',
    remark: '只收全新',
  })
})
