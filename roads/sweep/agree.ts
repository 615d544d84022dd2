import type { Page } from 'playwright-core'

/** Sweeps let no change arrive, so that the app may take a record for one whose answer got lost: it depends on the hour. */
const lostAnswer = /上次提交/
/** Says yes to whatever the app asks now, one question after the other, and answers what they said. Amounts are left out. */
export async function agreeToAll(phone: Page, settle: () => Promise<unknown>) {
  const question = phone.locator('[data-path="pages/modal/confirm"].on-top [role=alertdialog]:visible')
  const said: string[] = []
  for (let left = 5; left && (await question.count()); left--) {
    const text = await question.locator('.confirm-body').innerText()
    if (!lostAnswer.test(text)) said.push(text.replace(/\s+/g, ' ').replace(/[\d.,:-]*\d/g, '#'))
    await question.locator('.main').evaluate((button: HTMLElement) => tap(button))
    await settle()
  }
  return said
}
