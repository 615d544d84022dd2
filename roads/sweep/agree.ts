import type { Page } from 'playwright-core'

/** Says yes to whatever the app asks now, one question after the other, and answers what they said. Amounts are left out. */
export async function agreeToAll(phone: Page, settle: () => Promise<unknown>) {
  const question = phone.locator('[data-path="pages/modal/confirm"].on-top [role=alertdialog]:visible')
  const said: string[] = []
  while (said.length < 5 && (await question.count())) {
    const text = await question.locator('.confirm-body').innerText()
    said.push(text.replace(/\s+/g, ' ').replace(/[\d.,:-]*\d/g, '#'))
    await question.locator('.main').evaluate((button: HTMLElement) => tap(button))
    await settle()
  }
  return said
}
