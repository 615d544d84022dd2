/*
 * Prints labels through the app's pages and reads from the sandbox's tray, as text, what the
 * printer got. The first test goes from an item and a template to the printer, then prints again
 * with the cover open. The second opens the print page on a picture and lets single requests fail.
 * The tray is polled, since the print may arrive after the tap has returned.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { LabelIds } from '../src/models/print'
import { seededWorld } from '../sandbox/seed/world'
import { back, press, tapAt } from './hands'
import { askAs, openPhone, pageOnTop } from './phone'

// Only the development build has printer stand-ins, so this opens the sweep's app.
const open = (path: string) => openPhone(`roads/sweep/#/pages/${path}`, { user: 'boss' })
const tray = async (phone: Page) => (await phone.request.get('/sandbox/printer')).text()

test("three copies of a ring's label come out turned; the printer is remembered, and its complaint is no success", async () => {
  // Category 7 is also the `fitType` of the template below, so the template is offered for this
  // item.
  const ring = seededWorld().merchants[0]!.goods.find(
    (good) => String(good.parentCategoryId) === '7' && !good.deleteTime,
  )!
  const phone = await open(`good/detail/detail?id=${ring.id}`)
  const template = {
    id: '',
    templateName: '戒指标签',
    printerType: '1',
    fitType: [{ id: '7', name: '珠宝' }],
    sizeChartId: LabelIds.jewelry,
    printContents: [LabelIds.jewelryProductNo],
    showCodeMode: 1,
    templateStatus: 1,
  }
  const ask = await askAs(phone)
  await ask('TemplatePrint/AddTemplatePrintInfo', template)
  await press(phone, '打印', 'good/detail/detail')
  await tapAt(phone, 'modal/simple-picker', '戒指标签')
  await tapAt(phone, 'print-setPrinter', '选择打印机')
  const found = pageOnTop(phone, 'print-search-print').getByRole('button')
  await found.getByText('B3S-E416').waitFor()
  // Counted only once the printer is listed; before any result is in, the count would be 0 for
  // everything.
  expect(await found.getByText('Speaker').count()).toBe(0)
  await found.getByText('B3S-E416').tap()
  // One copy is the start, and two taps on 增加 make it three, as the tray must show.
  for (const name of ['增加', '增加', '打印']) await press(phone, name, 'print-setPrinter')
  await expect.poll(() => tray(phone)).toContain('B3S-E416，25 × 30 毫米，旋转 90°，3 份')

  await phone.request.post('/sandbox/printer', { data: { coverOpen: true } })
  await back(phone, 'print-setPrinter')
  await press(phone, '打印', 'good/detail/detail')
  await tapAt(phone, 'modal/simple-picker', '戒指标签')
  // The printer's name appears without a new search, so the choice was kept.
  await pageOnTop(phone, 'print-setPrinter').getByText('B3S-E416').waitFor()
  // The complaint is awaited from before the press, in case it shows only briefly.
  await Promise.all([phone.getByText('盒盖打开').waitFor(), press(phone, '打印', 'print-setPrinter')])
  expect(await phone.getByText('打印成功').count()).toBe(0)
})

test('a picture or a search that fails can be tried again; the printer in the same network prints', async () => {
  const phone = await open('index/index')
  // `times: 1` aborts just the first matching request, so that the retry gets through.
  const fail = (path: string) => phone.route(path, (route) => route.abort(), { times: 1 })
  await fail('**/storage/goods/**')
  // The addresses differ only after the `#`, which would keep the document. Leaving for a blank
  // page first forces a full load.
  await phone.goto('about:blank')
  await phone.goto(
    'roads/sweep/#/pages/setting/print/print-setPrinter?type=1&imageData=/storage/goods/flap-black-gold/0.jpg',
  )
  await press(phone, '重新加载', 'print-setPrinter')
  await pageOnTop(phone, 'print-setPrinter').getByAltText('标签').waitFor()
  await fail('**/sandbox/printer-state')
  await tapAt(phone, 'print-setPrinter', '选择打印机')
  await press(phone, '重新搜索', 'print-search-print')
  await tapAt(phone, 'print-search-print', /^QL-820NWB/)
  await press(phone, '打印', 'print-setPrinter')
  await expect.poll(() => tray(phone)).toContain('QL-820NWB，1 份')
})
