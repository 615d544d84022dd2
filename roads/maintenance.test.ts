/*
 * Follows maintenance work through the pages that show it: planning, the work itself, the list,
 * the order and the pages of the item. The first test takes one bag from plan to finish and holds
 * back an upload to see when a save goes out. The second checks what is sent for a scanned bag
 * that goes to an organisation, the third that a corrected name reaches the order. The items come
 * from the first seeded merchant, and the first test has to run its steps in order, as each one
 * changes the state the next one finds.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { seededWorld } from '../sandbox/seed/world'
import { type Good, isFree } from '../sandbox/store/goods'
import { addPhoto, agree, press, row, showsAt, tapAt, takePhoto, uploads } from './hands'
import { openSignedIn, pageOnTop, pass } from './phone'
import { scanLabel } from './pictures/codes'

/**
 * These paths serve twice: as addresses to open and as the page on which a helper has to look.
 */
const [form, work, list, order, good, quality] = [
  'pages/curing/stock-add',
  'pages/curing/maintain',
  'pages/curing/list',
  'pages/curing/detail',
  'pages/good/detail/detail',
  'pages/authenticate/fittings/detail/detail',
]
const { entries, goods, services } = seededWorld().merchants[0]!
/** An item that was appraised and maintained before. */
const bag = goods.find(({ quality, maintainStatus }) => quality && maintainStatus === 1)!

/**
 * The page has several '养护师' rows; at counts them from 0. The first test fills row 0 before the
 * progress is saved and row 1 before the work is finished.
 */
async function choosePerson(phone: Page, at: number) {
  await row(phone, '养护师', work).nth(at).locator('.picker-layout').tap()
  await tapAt(phone, 'picker-pages/employee', /^何欣/, '确认')
}
const inList = (phone: Page) => pageOnTop(phone, list).locator('[role=link]').filter({ hasText: bag.name })

test('a bag is cared for: planned from its page, begun, and done once somebody stands for each part; all pages agree', async () => {
  const phone = await openSignedIn('boss', `${good}?id=${bag.id}`)
  await tapAt(phone, good, '添加养护')
  await row(phone, '养护周期(天)', form).getByRole('textbox').fill('7')
  await row(phone, '养护项目', form).locator('.picker-layout').tap()
  await tapAt(phone, 'picker-pages/maintain-project', '皮面清洁', '五金抛光', '确认')
  await press(phone, '确认新增', form)
  await showsAt(phone, good, '养护中')

  await phone.goto(`#/${list}`)
  await inList(phone).getByText('养护', { exact: true }).tap()
  await tapAt(phone, work, '更多信息')
  // A promise runs its function at once, so arrive is already the real release when it is handed
  // to uploads below. The empty function is there for the type checker.
  let arrive = () => {}
  const line = new Promise<void>((done) => (arrive = done))
  // Holds the first upload until arrive is called. It has to be set up before the photo is taken,
  // and times: 1 lets the later picture through unhindered.
  await phone.route('**/storage/upload', async (route) => (await line, route.continue()), { times: 1 })
  const saves: string[] = []
  phone.on('request', (request) => request.url().endsWith('/SaveInnerMaintain') && saves.push(request.url()))
  await takePhoto(phone, work, 0) // the picture before the work
  await press(phone, '保存进度', work)
  // An empty list right after the press would prove little, so a save gets some time to show up
  // first.
  await pass(phone, 400)
  expect(saves).toEqual([]) // nothing is saved as long as the picture is missing
  await uploads(phone, arrive)
  await choosePerson(phone, 0)
  // One person is chosen and the second part has nobody yet, so finishing must send nothing.
  // Saving the progress, just below, is allowed in the same state.
  await press(phone, '完成养护', work)
  await pass(phone, 400)
  expect(saves).toEqual([])
  await press(phone, '保存进度', work)

  await tapAt(phone, list, '养护中')
  await inList(phone).getByText('养护', { exact: true }).tap()
  await tapAt(phone, work, '更多信息')
  await addPhoto(phone, work, 1) // the picture after the work
  await row(phone, '结果备注', work).getByRole('textbox').fill('皮面已清洁')
  await choosePerson(phone, 1)
  await press(phone, '完成养护', work)
  await tapAt(phone, list, '已完成')
  // The bag was maintained before, so the list of finished work may hold more than one entry with
  // its name; the first is opened.
  await inList(phone).first().getByRole('heading').tap()
  await showsAt(phone, order, /已完成.*2\/2/)

  await phone.goto(`#/${good}?id=${bag.id}`)
  await showsAt(phone, good, '已养护')
  await phone.goto(`#/${quality}?id=${bag.id}`)
  await showsAt(phone, quality, /已养护.*皮面已清洁/)
})

test('an organisation cares for a scanned bag, which stays where it is', async () => {
  // Two free items of the same status are needed, and the cast takes for granted that the seed has
  // them. The first is scanned and removed again, to prove that it leaves no trace in what is
  // sent.
  const [wrong, scanned] = goods.filter((good) => isFree(good) && good.maintainStatus === 2) as [Good, Good]
  const phone = await openSignedIn('boss', form)
  const scan = ({ showCode }: Good) => scanLabel(phone, `NO.${showCode}`, () => tapAt(phone, form, '扫码'))
  await scan(wrong)
  await press(phone, `移除${wrong.name}`, form)
  await agree(phone)
  await scan(scanned)
  await tapAt(phone, form, '养护机构')
  await row(phone, '养护机构', form).locator('.picker-layout').tap()
  await press(phone, entries.maintainOrganizations[0]!.name)
  await row(phone, '使用商品移库', form).getByRole('switch').tap()
  await row(phone, '养护周期(天)', form).getByRole('textbox').fill('7')
  await row(phone, '养护项目', form).locator('.picker-layout').tap()
  await tapAt(phone, 'picker-pages/maintain-project', '皮面清洁', '确认')
  // The wait starts before the press, so a request that goes out at once is not missed.
  const [sent] = await Promise.all([phone.waitForRequest('**/AddInnerMaintain'), press(phone, '确认新增', form)])
  // Further fields are ignored, but the array has to match in length: if the removed item were
  // still in products, this would fail.
  expect(sent.postDataJSON()).toMatchObject({
    organization: entries.maintainOrganizations[0]!.id,
    isTransfer: 2,
    products: [{ id: scanned.id }],
  })
})

test('who corrects what a customer has brought sees the new name, wherever he gets to', async () => {
  // The order is picked by its first item, because that is the one opened and renamed below.
  const { id, items } = services.find(({ kind, items }) => kind === 'maintenance' && items[0]!.brought)!
  const phone = await openSignedIn('boss', `${order}?id=${id}`)
  await tapAt(phone, order, items[0]!.brought!.name)
  await press(phone, '编辑外部商品')
  await row(phone, '名称', 'pages/curing/out-product').getByRole('textbox').fill('菱格小号口盖包')
  await press(phone, '确认修改', 'pages/curing/out-product')
  await showsAt(phone, order, '菱格小号口盖包')
})
