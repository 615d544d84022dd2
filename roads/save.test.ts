import { expect, test } from 'vitest'
import { press } from './hands'
import { openPhone, pageOnTop } from './phone'

const FORM = 'pages/daily-ie/category/edit'

test('after a save the page stays as long as its message can be read', async () => {
  const phone = await openPhone(`roads/sweep/#/${FORM}`, { user: 'boss' }) // in the other roads' app, pages close at once after a save
  await pageOnTop(phone, FORM).getByPlaceholder('最长支持 5 个字').fill('停车费')
  const readable = phone.evaluate(async (form) => {
    const until = async (sign: () => unknown) => {
      while (!sign()) await new Promise((done) => setTimeout(done, 10))
      return performance.now()
    }
    const page = document.querySelector<HTMLElement>(`[data-path="${form}"]`)!
    const said = await until(() => page.innerText.includes('操作成功'))
    return (await until(() => !page.isConnected || !page.matches('.on-top'))) - said
  }, FORM)
  await press(phone, '保存', FORM)
  expect(await readable).toBeGreaterThan(1000)
})
