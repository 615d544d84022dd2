import { expect, test } from 'vitest'
import { seededWorld } from '../sandbox/seed/world'
import { agree, press, row, showsAt, tapAt, reads } from './hands'
import { askAs, openSignedIn, pageOnTop } from './phone'

const { entries, goods, services } = seededWorld().merchants[0]!
const item = 'pages/good/detail/detail'
const quality = 'fittings/detail/detail'
const form = 'fittings/edit/edit'

test('an item is inspected from its own page, which tells what was found', async () => {
  const phone = await openSignedIn(
    'boss',
    `${item}?id=${goods.find(({ quality }) => quality && !quality.inspectorId)!.id}`,
  )
  await tapAt(phone, item, '点击查看质检单')
  await showsAt(phone, quality, '鉴定通过·未质检')
  await tapAt(phone, quality, '添加质检信息')
  await row(phone, '划痕', form).getByText('明显').tap()
  await row(phone, '异味', form).getByText('有').tap()
  await pageOnTop(phone, form).getByRole('textbox').fill('底角磨损')
  await tapAt(phone, form, '保存')
  await showsAt(phone, quality, /划痕:明显异味.*底角磨损/)

  await tapAt(phone, quality, '编辑质检信息')
  await row(phone, '划痕', form).getByText('无').tap()
  await tapAt(phone, form, '确认修改')
  await showsAt(phone, quality, /说明）异味结果备注/)
  await press(phone, '返回', quality)
  await pageOnTop(phone, item).getByText('底角磨损').waitFor()
})

test('an organisation that has orders stays, and so does what was entered', async () => {
  const page = 'authenticate/organization/edit'
  const phone = await openSignedIn('boss', `pages/${page}?id=${entries.appraisalOrganizations[1]!.id}`)
  const account = pageOnTop(phone, page).getByPlaceholder(/银行卡号/)
  await account.fill('6225 8801')
  await tapAt(phone, page, '删除')
  await reads(phone, '已有关联订单，不可删除', () => agree(phone, '确认删除'))
  expect(await account.inputValue()).toBe('6225 8801')
})

test('goods whose maintenance is cancelled are free again, where the setting sends them', async () => {
  const {
    id,
    items: [line],
  } = services.find(({ kind, type, state }) => kind === 'maintenance' && type === 1 && state === 'waiting')!
  const page = 'curing/components/cancel'
  const phone = await openSignedIn('boss', `pages/${page}?id=${id}&type=1`)
  await pageOnTop(phone, page).getByRole('switch').tap()
  const place = await row(phone, '移入仓库', page).locator('.picker-layout').innerText()
  await tapAt(phone, page, '请选择取消原因', '客户原因', '确认取消')
  const ask = await askAs(phone)
  await expect
    .poll(() => ask('Product/GetProductDetails', { id: line!.good!.id }))
    .toMatchObject({ maintainStatus: 2, whName: place.trim() })
})
