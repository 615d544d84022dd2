import type { Page } from 'playwright-core'
import { World } from '../../sandbox/store/world'
import { addPhoto, row } from '../hands'
import { keepsBoth, makesOnce } from './saving'

const page = 'gift/gift-add'
const [item] = new World().merchants[0]!.gifts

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
  await Promise.all([phone.waitForResponse('**/storage/upload'), addPhoto(phone, page)])
  await row(phone, '赠品名称', page).getByRole('textbox').fill('羊绒围巾')
  await row(phone, '库存数量(件)', page).getByRole('textbox').fill('5')
}
makesOnce([{ operation: 'AddGiftInfo', page, fill, same: '是同一个' }])
