/*
 * Opens, edits and empties warehouses from their list and checks what is sent as well as what is
 * shown. The first test chooses a department and a person as the staff who may see a warehouse,
 * the second makes loading fail to see that saving is held back, and the third returns a bag to
 * its provider and compares the stock. Requests are caught while the button is pressed, so the
 * waiting has to begin before the press.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { back, press, tapAt } from './hands'
import { askAs, openPhone, openSignedIn, pageOnTop } from './phone'

const LIST = 'pages/warehouse/list/list'
const staff = (phone: Page) => pageOnTop(phone).getByRole('group', { name: '可见员工' }).locator('.picker-layout')
/**
 * Starts waiting before it presses, since a request sent in between would be missed, and returns
 * the parsed body.
 */
const sent = async (phone: Page, operation: string) =>
  (await Promise.all([phone.waitForRequest(`**/${operation}`), press(phone, '保存')]))[0].postDataJSON()

test('a warehouse is opened for a department and somebody by name, and is empty of both in another shop', async () => {
  const phone = await openSignedIn('boss', LIST)
  // People who see all goods by right are chosen already.
  const ask = await askAs(phone)
  const {
    userData: [{ userId }],
  } = await ask('Department/GetDeptInfoByType', { dataType: 3, keyWord: '唐丽' })
  const { roleId, roleName, deptId } = await ask('ShopUser/GetUserDetails', { userId })
  // Leaves the person's role with a single special power, so that she isn't chosen beforehand and
  // can be tapped by hand below.
  await ask('Role/SaveRoleInfoNew', {
    roleId,
    roleName,
    deptId,
    specialPowerList: { product: [{ actionCode: 'products_manage_select_specify_warehouse' }] },
  })

  await press(phone, '新增')
  await pageOnTop(phone, 'pages/warehouse/list/edit').getByPlaceholder('仓库名称').fill('二楼样品间')
  await staff(phone).tap()
  await pageOnTop(phone).getByText('采购部').tap()
  await press(phone, '确认选择')
  await press(phone, '财务部的下一级')
  await pageOnTop(phone).getByText('唐丽').tap()
  await press(phone, '完成')
  // One person and one department are counted apart, matching the two lists in the request.
  await staff(phone).getByText('（1人）（1部门）').waitFor()
  const [request] = await Promise.all([phone.waitForRequest('**/AddWarehouseInfo'), press(phone, '保存')])
  // The department's id isn't known here, so any string will do, but there must be exactly one.
  // The person's id is the one asked for above.
  expect(request.postDataJSON()).toMatchObject({
    name: '二楼样品间',
    status: 1,
    visibleUserList: [userId],
    visibleDeptList: [expect.any(String)],
    visibleShopIds: { length: 3 },
  })

  const card = pageOnTop(phone).locator('.dated-card', { hasText: '二楼样品间' })
  const people = pageOnTop(phone).getByRole('dialog', { name: '可见明细' })
  await card.getByText('可见明细').tap()
  await people.getByText('采购部').waitFor()
  await press(phone, '取消')
  // A card with no departments, opened after one that has some: the dialog may not keep 采购部 from
  // before.
  const other = pageOnTop(phone).locator('.dated-card', { hasText: /部门\s*0/ })
  await other.first().getByText('可见明细').tap()
  // Waiting for a person of this warehouse comes first, because the count after it doesn't wait
  // and would be 0 in a dialog still empty.
  await people.getByText('林婉清').waitFor()
  expect(await people.getByText('采购部').count()).toBe(0)
  await press(phone, '取消')
  await card.getByText('编辑').tap()
  await pageOnTop(phone).getByRole('group', { name: '所属门店' }).locator('.picker-layout').tap()
  await pageOnTop(phone).getByRole('option', { name: '徐汇门店' }).tap()
  // Another shop clears the chosen staff, so the field is back to its prompt.
  await staff(phone).getByText('请选择员工，可多选').waitFor()
})

test('nothing is saved before the staff of a warehouse and the shops of the user have come', async () => {
  const phone = await openSignedIn('boss', LIST)
  const refusal = { code: 500, msg: '操作失败', data: null }
  // Only the first request gets the refusal, so 重新加载 reaches the sandbox and succeeds.
  await phone.route('**/GetVisibleUserList', (route) => route.fulfill({ json: refusal }), { times: 1 })
  await pageOnTop(phone).getByText('编辑').first().tap()
  await pageOnTop(phone).getByText('加载失败').waitFor()
  expect(await pageOnTop(phone).getByRole('button', { name: '保存' }).count()).toBe(0)
  await press(phone, '重新加载')
  await staff(phone)
    .getByText(/^（\d+人）$/)
    .waitFor()
  // Saved without any change, the form must send the staff and the three shops it has loaded, not
  // empty lists.
  const { visibleUserList, visibleShopIds } = await sent(phone, 'SaveWarehouseInfo')
  expect(visibleUserList).toContainEqual(expect.any(String))
  expect(visibleShopIds).toHaveLength(3)

  const fresh = await openPhone('sandbox', { user: 'boss' })
  // Here the request breaks off instead of being answered with an error, and the form must report
  // that in the same way.
  await fresh.route('**/GetShopList', (route) => route.abort())
  await fresh.goto('#/pages/warehouse/list/edit?value=1')
  await pageOnTop(fresh).getByText('加载失败').waitFor()
})

test('a bag that goes back to its provider is missing from the stock of its warehouse', async () => {
  const phone = await openSignedIn('boss', LIST)
  const stock = () =>
    pageOnTop(phone, LIST).locator('.dated-card', { hasText: '静安旗舰店仓' }).getByText('库存').innerText()
  // Everything but the digits is dropped, so 库存 12 becomes 12, and the last step then waits for a
  // text ending in 11.
  const before = Number((await stock()).replace(/\D/g, ''))
  await tapAt(phone, LIST, '静安旗舰店仓')
  await tapAt(phone, 'good/list/list', '卡地亚 Tank Must 大号 黑色表带')
  await tapAt(phone, 'good/detail/detail', '采购退货')
  await tapAt(phone, 'purchase-return/create', '请选择', '客户召回', '确认退货')
  await back(phone, 'good/detail/detail')
  await back(phone, 'good/list/list')
  await expect.poll(stock).toMatch(new RegExp(`${before - 1}$`))
})
