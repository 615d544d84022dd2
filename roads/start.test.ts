import { expect, test } from 'vitest'
import { openPhone } from './phone'

test('the app starts without an error', async () => {
  const phone = await openPhone('sandbox')
  const errors: string[] = []
  phone.on('pageerror', ({ message }) => errors.push(message))
  phone.on('console', (message) => message.type() === 'error' && errors.push(message.text()))
  await phone.goto('')
  await phone.locator('.shell:not(.busy) > .page.on-top .page-scroll').waitFor()
  await phone.locator('#launch').waitFor({ state: 'detached' })
  expect(errors).toEqual([])
})
