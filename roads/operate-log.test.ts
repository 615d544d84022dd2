/*
 * Follows what the log page asks the server for while its three filters are set one after another.
 * The body of each request for the list is collected, so the test can compare the filter values
 * that were sent, besides the titles on the cards.
 */
import { expect, test } from 'vitest'
import { openSignedIn } from './phone'

test('the operation log is narrowed by module, type and person', async () => {
  const phone = await openSignedIn('boss', 'pages/record/list/list')
  const asked: Record<string, unknown>[] = []
  phone.on('request', (request) => request.url().endsWith('GetOperateList') && asked.push(request.postDataJSON()))
  const head = (name: string) => phone.locator('.heads').getByText(name, { exact: true })
  const drawer = phone.locator('.vnx-drawer.open')
  const titles = () => phone.locator('.card h2').allTextContents()

  await phone.locator('.card').first().waitFor()
  expect(await titles()).toContain('商品入库')
  // Empties the array in place, since the listener goes on pushing into it. What the page asked at
  // its start no longer counts.
  asked.length = 0
  await head('模块').tap()
  await drawer.getByText('销售').tap()
  await expect.poll(titles).not.toContain('商品入库')
  expect(await titles()).toContain('销售开单')
  expect(asked).toMatchObject([{ pageIndex: 1, module: 2, type: { children: [] } }])

  // Another heading closes the open drawer and opens its own.
  await head('操作人').tap()
  await drawer.getByText('周敏').waitFor()
  await head('操作类型').tap()
  await drawer.getByText('销售开单').tap()
  await drawer.getByText('确认').tap()
  await expect.poll(() => asked.at(-1)).toMatchObject({ pageIndex: 1, module: 2, type: { children: ['201'] } })

  // A choice applies only after it was confirmed.
  await head('操作人').tap()
  await drawer.getByText('周敏').tap()
  await phone.touchscreen.tap(180, 780)
  await drawer.waitFor({ state: 'detached' })
  await head('操作人').tap()
  await drawer.getByText('全选').tap()
  // Everyone was chosen just before, so this tap takes 周敏 out again.
  await drawer.getByText('周敏').tap()
  await drawer.getByText('确认').tap()
  await expect.poll(() => (asked.at(-1)!.operator as string[]).length).toBeGreaterThan(1)
  // Module, type and the confirmed people make three requests, so the choice that was dropped by
  // the tap beside the drawer has sent none.
  expect(asked).toHaveLength(3)

  // A second tap on the chosen module removes it, and its types with it.
  await head('模块').tap()
  await drawer.getByText('销售').tap()
  await expect.poll(() => asked.at(-1)).toMatchObject({ module: 1, type: { children: [] } })
})
