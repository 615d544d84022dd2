/*
 * Lets two users talk in the chat, each on a phone of their own, and checks that both see the
 * same. The second phone is opened with the first one as its partner, and messages are written
 * through the page on top, so a helper works in the common chat as well as in a talk between two.
 * Other tests cut the connection, mute a user or move the phone to another time zone.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { choosePictures } from './hands'
import { askAs, openPhone, pageOnTop } from './phone'

// Only the development build has a messaging stand-in, so this opens the sweep's app.
const open = (user: string, path: string, sharing?: Page) => openPhone(`roads/sweep/#/pages/${path}`, { user, sharing })

/**
 * The message field is the last textbox on the page. Filling replaces its content, in contrast to
 * compose, which leaves the text unfinished.
 */
const write = (phone: Page, text: string) => pageOnTop(phone).getByRole('textbox').last().fill(text)
/** Writes like a phone's keyboard, for which the last word isn't finished yet. */
async function compose(phone: Page, text: string) {
  // The field must have the focus, as the composition goes to whatever is focused.
  await pageOnTop(phone).getByRole('textbox').last().tap()
  const cdp = await phone.context().newCDPSession(phone)
  await cdp.send('Input.imeSetComposition', { text, selectionStart: text.length, selectionEnd: text.length })
}
/**
 * The exact name matters: without it, buttons whose names merely contain these characters would be
 * found too.
 */
const send = (phone: Page) => pageOnTop(phone).getByRole('button', { name: '发送', exact: true }).tap()
/** The last rows of the conversation, each as `tell` reads it. */
const said = (phone: Page, tell: RegExp) =>
  pageOnTop(phone)
    .locator('.message-bubble')
    .evaluateAll(
      (bubbles, tell) =>
        bubbles
          .map((bubble) => (bubble as HTMLElement).innerText.trim() || '图')
          .filter((text) => new RegExp(tell).test(text)),
      tell.source,
    )

/**
 * One small piece of the screen serves as the content of all pictures, and only their names
 * differ: 0.png, 1.png and so on. The picker is opened inside the callback, so that the helper can
 * wait for it.
 */
async function attach(phone: Page, count: number) {
  const buffer = await phone.screenshot({ clip: { x: 0, y: 0, width: 60, height: 60 } })
  const pictures = Array.from({ length: count }, (_, at) => ({ name: `${at}.png`, mimeType: 'image/png', buffer }))
  await choosePictures(phone, pictures, async () => {
    await pageOnTop(phone).getByRole('button', { name: '选择图片' }).tap()
    await phone.getByText('从手机相册选择').last().tap()
  })
}

test('a photo for all leads to a talk between two, and what is taken back goes on both sides', async () => {
  const boss = await open('boss', 'chat/index')
  const peer = await open('peer', 'chat/index', boss)
  await pageOnTop(boss).locator('.message-bubble').first().waitFor()
  await attach(peer, 1)
  await write(peer, '刚收的 Kelly，有要的吗')
  await send(peer)
  await pageOnTop(boss).getByText('刚收的 Kelly，有要的吗').waitFor()

  await pageOnTop(boss).getByRole('button', { name: '问细节' }).last().tap()
  await pageOnTop(boss, 'single-chat').getByText('发送快捷消息').tap()
  // The tab's number is the one unread talk that the boss has just begun.
  await pageOnTop(peer).getByRole('tab', { name: '私聊 1' }).tap()
  await pageOnTop(peer).getByText('[图文消息]').tap()
  await pageOnTop(peer, 'single-chat').getByText('求细节').waitFor()
  // Sending has to take along the word that the keyboard still holds, or the message would arrive
  // empty or cut short.
  await compose(peer, '全套，98 新')
  await send(peer)
  await pageOnTop(boss, 'single-chat').getByText('全套，98 新').waitFor()

  const bubble = pageOnTop(peer, 'single-chat').locator('.message-bubble', { hasText: '全套，98 新' })
  // No touchend follows, so the bubble counts as held down, and its menu opens.
  await bubble.dispatchEvent('touchstart')
  await peer.getByRole('menuitem', { name: '撤回' }).tap()
  for (const phone of [boss, peer]) await pageOnTop(phone, 'single-chat').getByText('梁思远 撤回了一条消息').waitFor()
})

test('the next message may be begun before the last one has gone', async () => {
  const phone = await open('boss', 'chat/index')
  const field = pageOnTop(phone).getByRole('textbox').last()
  await field.tap()
  // The line break is typed as Enter and sends the first part. The rest is typed without a pause
  // and must stay in the field, neither sent nor wiped when the first message has gone.
  await phone.keyboard.type('有现货\n全套')
  await expect.poll(() => said(phone, /^有现货/)).toEqual(['有现货'])
  await expect.poll(() => field.inputValue()).toBe('全套')
})

test('what both write while the chat is cut off stands once, in the same order for both', async () => {
  const boss = await open('boss', 'chat/index')
  // Asked in the peer's name, because the address of the talk needs the peer's id, not the boss's
  // own.
  const { userId } = await (await askAs(boss, 'peer'))('PersonalCenter/GetMyInfo')
  await boss.goto(`roads/sweep/?private#/pages/chat/single-chat?targetId=${userId}`)
  const peer = await open('peer', 'chat/index', boss)
  await pageOnTop(peer).getByRole('tab', { name: '私聊' }).tap()
  await pageOnTop(peer).getByText('好的，下午让同事过去看').tap()
  for (const phone of [boss, peer]) await pageOnTop(phone, 'single-chat').locator('.message-bubble').first().waitFor()

  // The cut lasts six seconds, so writing begins without a connection and the messages have to be
  // delivered later.
  await boss.request.post('/sandbox/cut-chat', { data: { seconds: 6 } })
  for (const [phone, name] of [
    [boss, '甲'],
    [peer, '乙'],
  ] as const) {
    // The numbers make each writer's order visible in the end.
    for (const number of [1, 2, 3]) {
      await write(phone, `${name}${number}`)
      await expect
        .poll(async () => {
          // Taps until the field is empty, the sign that the message was taken over. Filling in
          // the next one earlier would overwrite it.
          await send(phone)
          return pageOnTop(phone).getByRole('textbox').last().inputValue()
        })
        .toBe('')
    }
  }
  await attach(boss, 9)
  // Only rows in view are drawn, so the window is made high.
  for (const phone of [boss, peer]) await phone.setViewportSize({ width: 375, height: 4000 })
  const all = (phone: Page) => said(phone, /^(?:[甲乙]\d|图)$/)
  // Three messages from each side and nine pictures make 15. One that was delivered twice would
  // make it 16, one that got lost 14.
  await expect.poll(() => all(peer)).toHaveLength(15)
  const order = await all(peer)
  // Both phones must agree on one order, but which side comes first is left open. Only the order
  // within each side is fixed.
  await expect.poll(() => all(boss)).toEqual(order)
  expect([order.filter((text) => text.startsWith('甲')), order.filter((text) => text.startsWith('乙'))]).toEqual([
    ['甲1', '甲2', '甲3'],
    ['乙1', '乙2', '乙3'],
  ])
  // A message that failed for good would offer to be sent again.
  expect(await pageOnTop(boss).getByText('重新发送').count()).toBe(0)
})

test('who keeps order in the chat mutes somebody in a talk between two, where only the sender takes messages back', async () => {
  const boss = await open('boss', 'chat/index')
  const { userId } = await (await askAs(boss, 'peer'))('PersonalCenter/GetMyInfo')
  await boss.goto(`roads/sweep/?private#/pages/chat/single-chat?targetId=${userId}`)
  const talk = pageOnTop(boss, 'single-chat')
  // A bubble of the other side is needed: the menu differs for one's own messages.
  await talk.locator('article:not(.self) .message-bubble').last().dispatchEvent('touchstart')
  await boss.getByRole('menu').waitFor()
  // The exact list shows that taking back is missing, although muting is allowed.
  expect(await boss.getByRole('menuitem').allInnerTexts()).toEqual(['复制', '禁言'])
  await boss.getByRole('menuitem', { name: '禁言' }).tap()
  await talk.getByPlaceholder('天').fill('3')
  await talk.getByRole('button', { name: '确认' }).tap()
  await talk.getByText('暂时无法向对方发送消息').waitFor()
})

test('on a journey the phone tells its own time, not that of the shops', async () => {
  const phone = await openPhone('sandbox', { user: 'boss' })
  const cdp = await phone.context().newCDPSession(phone)
  // Set before the app is loaded, so that it starts in the new zone.
  await cdp.send('Emulation.setTimezoneOverride', { timezoneId: 'Europe/Paris' })
  await phone.goto('roads/sweep/#/pages/chat/index')
  await attach(phone, 1)
  await write(phone, '巴黎到货')
  await send(phone)
  const message = pageOnTop(phone).locator('article', { hasText: '巴黎到货' })
  // Tests begin at two in the night, when it's evening in Paris, on the day before.
  await expect.poll(() => message.locator('small').innerText()).toMatch(/^(?:19|2\d):\d\d$/)
  await message.locator('.message-bubble img').first().tap()
  // The preview writes the time with seconds, and it has to be the phone's time there as well.
  await pageOnTop(phone, 'chat/preview')
    .getByText(/ (?:19|2\d):\d\d:\d\d$/)
    .waitFor()
})
