import { expect, test } from 'vitest'
import { openSignedIn } from './phone'

test('goods are found by words, each kind with a history of its own', async () => {
  const phone = await openSignedIn('boss', 'pages/good/list/search?from=home')
  const page = phone.locator('.page').last()
  const words = () => page.locator('.words').allTextContents()
  const names = () => page.locator('.good-row .name').allTextContents()
  const choose = async (from: string, to: string) => {
    await page.getByRole('button', { name: from, exact: true }).tap()
    await page.getByRole('option', { name: to }).tap()
  }

  await expect.poll(words).toContain('Kelly')
  await page.getByText('Kelly', { exact: true }).tap()
  await phone.getByText('知道了').tap()
  await expect.poll(async () => (await names()).every((name) => name.includes('Kelly')) && (await names()).length).toBeGreaterThan(1)

  // From the list's own box the answer changes this list; the words are kept under their kind.
  await page.getByRole('button', { name: 'Kelly', exact: true }).tap()
  await choose('全部', '名称')
  await expect.poll(words).toEqual(['Classic Flap'])
  await page.getByPlaceholder('搜索名称').fill('Speedy')
  await page.getByText('搜索', { exact: true }).tap()
  await expect.poll(async () => (await names()).every((name) => name.includes('Speedy')) && (await names()).length).toBeGreaterThan(0)
  await page.getByRole('button', { name: 'Speedy', exact: true }).tap()
  await expect.poll(words).toEqual(['Speedy', 'Classic Flap'])

  await page.getByRole('button', { name: '删除' }).tap()
  await phone.getByRole('button', { name: '确认删除' }).tap()
  await expect.poll(words).toEqual([])
  await choose('名称', '全部')
  await expect.poll(words).toContain('Kelly')
  await choose('全部', '名称')
  await phone.waitForTimeout(300)
  expect(await words()).toEqual([])
  await phone.context().close()
})
