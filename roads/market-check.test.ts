/*
 * Follows a style from the search to its market page and on to a picture in its gallery, whose
 * viewer leads to a chat.
 */
import { test } from 'vitest'
import { atTop, press, showsAt } from './hands'
import { openSignedIn, pageOnTop } from './phone'

const STYLE = 'market-detail/market-detail'
const VIEWER = 'check-market/preview'

test('what a style fetches, and who has just offered one: a picture of the group leads to him', async () => {
  const phone = await openSignedIn('boss', 'pages/check-market/search/search?value=Flap')
  await pageOnTop(phone, 'search/search').locator('.rank-row').first().tap()
  await showsAt(phone, STYLE, /行情均价¥\d+.*全球公价.*实时供求.*分钟前发布/)
  await press(phone, '查看更多', STYLE)
  await press(phone, '图片2', 'check-market/gallery')
  // The text must begin with a name, directly followed by date and time, such as
  // 2031/05/0712:30:00.
  await showsAt(phone, VIEWER, /^\S+20\d\d\/\d\d\/\d\d\d\d:\d\d:\d\d聊商品细节/)
  await press(phone, '聊商品细节', VIEWER)
  await atTop(phone, 'chat/single-chat')
})
