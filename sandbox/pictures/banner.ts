/*
 * Builds a home page banner as one SVG string: a gradient ground, a drawing on the right and two
 * lines of text. The table holds the drawings as functions, which run only when a banner is asked
 * for.
 */
import { bags } from './bags.ts'
import { fills } from './studio.ts'
import { watches } from './watches.ts'

const banners = {
  market: {
    title: '同行贸易 货多价好',
    text: '每日上新，找货更快一步',
    ground: ['#e9dfd2', '#cfb89b'],
    ink: '#4c3826',
    colour: '#b27643',
    drawing: bags.belt,
  },
  price: {
    title: '腕表公价 一查便知',
    text: '全球官方价格实时更新',
    ground: ['#dfe9e6', '#9fc3ba'],
    ink: '#1f4a43',
    colour: '#2d5a4a',
    drawing: watches.classic,
  },
}

/** A banner of the home page. */
export function drawBanner(name: string) {
  // Own keys only, so an inherited name such as "toString" gives undefined and the cast below
  // holds.
  if (!Object.hasOwn(banners, name)) return undefined
  const { title, text, ground, ink, colour, drawing } = banners[name as keyof typeof banners]
  // The shift centres the drawing on the circles: 400 × .42 + 952 = 1120 and 400 × .42 - 32 = 136.
  return `<svg xmlns="http://www.w3.org/2000/svg" width="1372" height="272" viewBox="0 0 1372 272"><defs>${fills(colour, '#d9b36a')}
<linearGradient id="ground"><stop offset="0" stop-color="${ground[0]}"/><stop offset="1" stop-color="${ground[1]}"/></linearGradient></defs>
<rect width="1372" height="272" fill="url(#ground)"/><circle cx="1120" cy="136" r="210" fill="#fff" opacity=".22"/><circle cx="1120" cy="136" r="150" fill="#fff" opacity=".25"/>
<g transform="translate(952 -32) scale(.42)">${drawing()}</g>
<g fill="${ink}" font-family="PingFang SC,Noto Sans CJK SC,Microsoft YaHei,sans-serif"><text x="72" y="132" font-size="60" font-weight="bold">${title}</text><text x="74" y="196" font-size="34" opacity=".75">${text}</text></g></svg>`
}
