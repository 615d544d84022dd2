/*
 * Prints a whole category through a printer that first lacks a connection and paper, then stops a
 * second run halfway. The printer's state is set by requests to the sandbox, while the app's own
 * requests for label images are watched to see which goods were asked for.
 */
import { expect, test } from 'vitest'
import { openPhone, pageOnTop, pass } from './phone'

test('the labels of all watches are printed, though the printer was cut off and the paper runs out; others are stopped', async () => {
  // Only the development build has a printer stand-in, so this opens the sweep's app.
  const phone = await openPhone('roads/sweep/#/pages/good/batch/batch-print', { user: 'boss' })
  const printer = (data: object) => phone.request.post('/sandbox/printer', { data })
  await printer({ connected: null, noPaper: true })
  const asked: string[] = []
  // Has to listen before printing starts. A body can hold several goods, so ids are collected, not
  // requests.
  phone.on(
    'request',
    (request) =>
      request.url().endsWith('GetPrintProductImageList') &&
      asked.push(...request.postDataJSON().map(({ productId }: { productId: string }) => productId)),
  )
  await phone.getByText('品类:箱包').tap()
  await phone.getByText('腕表', { exact: true }).tap()
  await phone.getByText('浪琴').first().waitFor()
  await phone.getByRole('checkbox', { name: '全选' }).tap()
  const button = phone.getByRole('button', { name: /^确认打印\(/ })
  const count = Number(/\d+/.exec(await button.innerText()))
  await button.tap()
  await phone.getByText(`共打印 ${count} 张标签`).waitFor()
  await phone.getByRole('button', { name: '确认打印', exact: true }).last().tap()
  await pageOnTop(phone, 'print-search-print').getByText('B3S-E416').tap()
  await phone.getByText('缺纸').waitFor()
  await printer({ noPaper: false })
  await phone.getByRole('button', { name: '重试' }).dblclick() // a second tap hits "终止打印", which appears in the same place
  await phone.getByText('打印已完成').waitFor()
  // The first number shows that no label is missing, the second that the retry asked for none
  // twice.
  expect([asked.length, new Set(asked).size]).toEqual([count, count])

  // The next ones are stopped while the first label is still made.
  await phone.getByRole('button', { name: '完成' }).tap()
  expect(await button.count()).toBe(0)
  await phone.getByRole('checkbox', { name: '全选' }).tap()
  let make = () => {}
  // Holds back one request: its handler only stores how to continue it, and make() lets it go
  // after the run was stopped.
  await phone.route('**/GetPrintProductImageList', (route) => void (make = () => route.continue()), { times: 1 })
  await button.tap()
  await phone.getByRole('button', { name: '确认打印', exact: true }).last().tap()
  await phone.getByText('正在打印，请勿关闭或退出应用').waitFor()
  await pass(phone, 400)
  await phone.getByRole('button', { name: '终止打印' }).tap()
  await phone.getByText('正在打印，请勿关闭或退出应用').waitFor({ state: 'hidden' })
  make()
  await phone.getByRole('checkbox', { name: '全选' }).tap()
  // The goods were still ticked after the stop, so this tap unticks them and the button goes.
  expect(await button.count()).toBe(0)
})
