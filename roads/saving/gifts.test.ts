import type { Page } from 'playwright-core'
import { test } from 'vitest'
import { seededWorld } from '../../sandbox/seed/world'
import { addPhoto, agree, press, row, saved, showsAt, tapAt } from '../hands'
import { askAs, openSignedIn, pageOnTop } from '../phone'
import { keepsBoth, makesOnce } from './saving'

const page = 'gift/gift-add'
const [item] = seededWorld().merchants[0]!.gifts

keepsBoth([
  {
    operation: 'SaveGiftInfo',
    page,
    query: { isEdit: 1, item },
    one: ['赠品名称', '羊绒围巾'],
    other: ['备注', '限会员'],
  },
])

async function fill(phone: Page) {
  await addPhoto(phone, page)
  await row(phone, '赠品名称', page).getByRole('textbox').fill('羊绒围巾')
  await row(phone, '库存数量(件)', page).getByRole('textbox').fill('5')
}
makesOnce([{ operation: 'AddGiftInfo', page, fill, found: '羊绒围巾' }])

test('who sets the stock of a gift hears of what a colleague has changed it to', async () => {
  const { id, count } = item!
  const detail = 'gift/gift-detail'
  const phone = await openSignedIn('boss', `pages/${detail}?id=${id}&type=1`)
  await tapAt(phone, detail, '修改库存')
  const ask = await askAs(phone)
  await ask('Gift/SaveGiftCountInfo', { id, count: count + 40 })
  await pageOnTop(phone, detail)
    .getByRole('textbox', { name: '数量' })
    .fill(String(count + 1))
  await press(phone, '确认修改', detail)
  await showsAt(phone, 'modal/confirm', `从${count}件变为${count + 40}件`)
  await saved(phone, 'SaveGiftCountInfo', () => agree(phone, '仍要修改'))
})
