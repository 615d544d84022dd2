/*
 * Checks the app on old web views with a current Chromium that loses its newer functions, reports
 * a lower version in its user agent, or is cut off from the network. The first two tests begin on
 * the sandbox page and load the app itself only after that change, so that its start already meets
 * it. The last one opens a form signed in and loses the connection on the way.
 */
import { expect, test } from 'vitest'
import { oldestPhones } from '../tools/build/oldest-phones.mjs'
import { choosePictures, press, row, signIn, uploads } from './hands'
import { openPhone, openSignedIn, pageOnTop } from './phone'

test('the oldest phones read the agreement and sign in', async () => {
  const phone = await openPhone('sandbox')
  const errors: string[] = []
  // Listening starts before the app loads, so an error during its start counts too.
  phone.on('pageerror', ({ message }) => errors.push(message))
  // Removes functions that are newer than iOS 15 or Chromium 100.
  await phone.addInitScript(() => {
    const late: [object, string[]][] = [
      [Array.prototype, ['at', 'findLast', 'findLastIndex', 'toReversed', 'toSorted', 'toSpliced', 'with']],
      [String.prototype, ['at']],
      [Object, ['hasOwn', 'groupBy']],
      [URL, ['canParse', 'parse']],
      [AbortSignal, ['any', 'timeout']],
      [Crypto.prototype, ['randomUUID']],
      [HTMLElement.prototype, ['inert']],
      [Navigator.prototype, ['userActivation', 'permissions']],
      [window, ['structuredClone', 'requestIdleCallback', 'DecompressionStream', 'OffscreenCanvas']],
    ]
    // Reflect.deleteProperty answers false for what can't be deleted, where the delete operator
    // would throw in strict code and end the script halfway.
    for (const [object, names] of late) for (const name of names) Reflect.deleteProperty(object, name)
  })
  await phone.goto('')
  await phone.getByText('《用户协议》').tap()
  await phone.frameLocator('iframe').getByRole('heading', { name: '用户协议' }).waitFor()
  await phone.goBack()
  await signIn(phone, 'boss')
  await phone.getByRole('button', { name: '报表' }).waitFor()
  expect(errors).toEqual([])
})

test('an older web view is told what to do, and one that is just young enough starts', async () => {
  const phone = await openPhone('sandbox')
  const tools = await phone.context().newCDPSession(phone)
  const { userAgent } = await tools.send('Browser.getVersion')
  async function openWith(chromium: number) {
    // Only the number after Chrome/ changes, the engine stays the same. So the two outcomes below
    // come from the version alone: one below the limit, then the limit itself.
    await tools.send('Emulation.setUserAgentOverride', {
      userAgent: userAgent.replace(/Chrome\/\d+/, `Chrome/${chromium}`),
    })
    await phone.goto('')
  }
  await openWith(oldestPhones.chrome - 1)
  await phone.getByRole('heading', { name: '请先更新手机的网页组件' }).waitFor()
  await openWith(oldestPhones.chrome)
  await phone.getByRole('button', { name: '登录', exact: true }).waitFor()
})

test('what the lost connection has kept back comes at the next try, though older browsers remember a failed import', async () => {
  const form = 'good/edit/edit'
  const phone = await openSignedIn('boss', `pages/${form}`)
  const isListed = () => {
    const { href } = document.querySelector<HTMLLinkElement>('link[rel=page-scripts]')!
    return performance.getEntriesByName(href).length
  }
  // Waits until the file that the link names has been fetched once, while there is still a
  // connection.
  await expect.poll(() => phone.evaluate(isListed)).toBe(1)
  const failedImports: string[] = []
  phone.on('requestfailed', (request) => request.resourceType() === 'script' && failedImports.push(request.url()))

  await pageOnTop(phone, form).getByRole('button', { name: '添加图片' }).first().tap()
  const choose = pageOnTop(phone).getByText('从手机相册选择')
  await choose.waitFor()
  await phone.context().setOffline(true)
  await choosePictures(phone, { name: 'photo.png', mimeType: 'image/png', buffer: await phone.screenshot() }, () =>
    choose.tap(),
  )
  const again = pageOnTop(phone, form).getByRole('button', { name: '图片1上传失败，重试' }).first()
  await again.waitFor()
  await row(phone, '存放仓库', form).locator('.picker-layout').tap()
  await pageOnTop(phone, 'picker-pages/warehouse').getByText('加载失败，点击重试').waitFor()
  // The picker page itself could open offline, and only its data is missing. A script import that
  // failed here might stay failed in an older browser, even with the connection back.
  expect(failedImports).toEqual([])

  await phone.context().setOffline(false)
  await press(phone, '重新加载')
  await pageOnTop(phone, 'picker-pages/warehouse').getByPlaceholder('仓库名称').waitFor()
  await phone.goBack()
  await uploads(phone, () => again.tap())
})
