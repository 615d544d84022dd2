import { runnerImport } from 'vite'
import { drawIcon, icon } from './drawing.mjs'
import { head, mix, svg, tones } from './templates.mjs'

const load = async (name) => (await runnerImport(`./sandbox/pictures/${name}.ts`)).module
const [{ bags }, { watches }, { jewellery }, { fills, colours, metals }] = await Promise.all(
  ['bags', 'watches', 'jewellery', 'studio'].map(load),
)
const shapes = { ...bags, ...watches, ...jewellery }

const address = (drawing) => `data:image/svg+xml,${encodeURIComponent(drawing)}`

/** An item of the sandbox's shop without its background, such as "flap-black-gold". */
function goods(look, x, y, size, turn = 0) {
  const [shape, colour, metal] = look.split('-')
  const view = shape in watches ? '-5 -15 810 810' : '80 80 640 640'
  const drawing = `<svg xmlns="http://www.w3.org/2000/svg" width="${size * 2}" height="${size * 2}" viewBox="${view}"><defs>${fills(colours[colour], metals[metal])}</defs>${shapes[shape]()}</svg>`
  return `<image href="${address(drawing)}" x="${x}" y="${y}" width="${size}" height="${size}" transform="rotate(${turn} ${x + size / 2} ${y + size / 2})"/>`
}
const window = ['flap-black-gold', 'diver-blue-steel', 'lady-pink-gold', 'clover-green-gold']

// Small parts of the scenes.
const each = (list, draw) => list.map(draw).join('')
const text = (words, x, y, size, colour, more = '') =>
  `<text x="${x}" y="${y}" font-size="${size}" fill="${colour}" ${more}>${words}</text>`
const bold = 'font-weight="700"'
const centred = 'text-anchor="middle"'
const middle = 'dominant-baseline="central"'
const down = 'x2="0" y2="1"'
const across = 'x2="1" y2="1"'
const gradient = (id, [from, to], way = down) =>
  `<linearGradient id="${id}" ${way}><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient>`
const shadow =
  '<filter id="shadow" x="-20%" y="-20%" width="140%" height="150%"><feDropShadow dy="10" stdDeviation="14" flood-color="#12706b" flood-opacity=".16"/></filter>'
const circle = (x, y, radius, fill, opacity = 1) =>
  `<circle cx="${x}" cy="${y}" r="${radius}" fill="${fill}" fill-opacity="${opacity}"/>`
const box = (x, y, width, height, round, fill, more = '') =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${round}" fill="${fill}" ${more}/>`
const card = (x, y, width, height, round = 20, fill = '#fff') =>
  box(x, y, width, height, round, fill, 'filter="url(#shadow)"')
const bar = (x, y, width, height = 12, fill = '#dfeceb') => box(x, y, width, height, height / 2, fill)
const button = (words, x, y, width, height, fill, ink) =>
  box(x, y, width, height, height / 2, fill) +
  text(words, x + width / 2, y + height / 2, height * 0.38, ink, `${bold} ${centred} ${middle}`)
const disc = (name, x, y, radius, fill, ink = '#fff') =>
  circle(x, y, radius, fill) + icon(name, ink, radius * 1.12, x - radius * 0.56, y - radius * 0.56)
const sparkle = (x, y, size, colour) =>
  `<path transform="translate(${x} ${y}) scale(${size})" fill="${colour}" d="M0-10q1.5 8.5 10 10-8.5 1.5-10 10-1.5-8.5-10-10 8.5-1.5 10-10z"/>`

/** Stands for a missing photo. */
export const blank = (name, size = 200) =>
  svg(size, size, box(0, 0, size, size, 0, '#f1f4f4') + icon(name, '#c5cdce', size * 0.36, size * 0.32, size * 0.32))

/** A button over a photo. */
export const control = (name) =>
  svg(
    40,
    40,
    `<circle cx="20" cy="20" r="18.5" fill="#000" fill-opacity=".55" stroke="#fff" stroke-opacity=".85" stroke-width="2"/>${icon(name, '#fff', 24, 8, 8)}`,
  )

/** An open box, for empty lists. */
export const empty = () =>
  svg(
    320,
    320,
    `<defs>${gradient('front', ['#f4fbfa', '#d6ecea'])}${gradient('inside', ['#b5d8d6', '#cfe6e4'])}</defs>
    ${circle(160, 150, 112, '#eef6f6')}<ellipse cx="160" cy="262" rx="108" ry="12" fill="#e0ebea"/>
    <path d="M76 150l84-30 84 30-84 30z" fill="url(#inside)"/>
    <path d="M76 150l84 30v82l-84-30z" fill="url(#front)"/><path d="M244 150l-84 30v82l84-30z" fill="#c4e2e0"/>
    <path d="M76 150l84 30-26 30-84-32z" fill="#fff"/><path d="M244 150l-84 30 26 30 84-32z" fill="#e9f5f4"/>
    <path d="M160 118c-10-22 22-26 14-46-5-12-22-6-16 6 8 15 38 6 44-18" fill="none" stroke="#9fcfcc" stroke-width="4" stroke-linecap="round" stroke-dasharray="1 10"/>
    ${sparkle(88, 92, 1.1, '#37c2bb')}${sparkle(236, 104, 0.8, '#f2c585')}${circle(112, 64, 5, '#bfe3e1')}`,
  )

/** A cloud that nothing comes from, for what couldn't be loaded. */
export const cutOff = () =>
  svg(
    320,
    320,
    `<defs>${gradient('cloud', ['#fff', '#c6e3e1'])}${gradient('behind', ['#cfe6e4', '#b5d8d6'])}</defs>
    ${circle(160, 150, 112, '#eef6f6')}<ellipse cx="160" cy="262" rx="108" ry="12" fill="#e0ebea"/>
    <path d="M132 186a34 34 0 0 1 0-68 50 50 0 0 1 96-10 40 40 0 0 1 14 78z" fill="url(#behind)"/>
    <path d="M104 208a42 42 0 0 1-4-84 60 60 0 0 1 114-12 48 48 0 0 1 2 96z" fill="url(#cloud)"/>
    <path d="M160 218v34" fill="none" stroke="#9fcfcc" stroke-width="4" stroke-linecap="round" stroke-dasharray="1 10"/>
    ${circle(214, 204, 27, '#fff')}${circle(214, 204, 21, '#f2b15c')}
    <path d="M214 194v11M214 213.5v.1" stroke="#fff" stroke-width="5" stroke-linecap="round"/>
    ${sparkle(72, 108, 1.1, '#37c2bb')}${sparkle(246, 74, 0.8, '#f2c585')}${circle(104, 66, 5, '#bfe3e1')}`,
  )

/** For something that was done. */
export const done = (name) =>
  svg(
    400,
    400,
    `<defs>${gradient('paper', ['#fff', '#f0faf9'])}${gradient('tick', ['#4fd3cb', '#22a9a2'])}${shadow}</defs>
    ${circle(200, 196, 150, '#eaf7f6')}${circle(200, 196, 112, '#d8f1ef')}${card(122, 94, 156, 196, 20, 'url(#paper)')}
    ${disc(name, 200, 152, 34, '#e4f6f5', '#37c2bb')}${bar(150, 206, 100)}${bar(150, 230, 72)}${bar(150, 254, 46)}
    ${circle(266, 272, 44, '#fff')}${circle(266, 272, 37, 'url(#tick)')}
    <path d="M249 273l12 12 23-25" fill="none" stroke="#fff" stroke-width="8" stroke-linecap="round" stroke-linejoin="round"/>
    ${sparkle(84, 128, 1.5, '#37c2bb')}${sparkle(322, 116, 1.1, '#f2b15c')}${circle(70, 232, 8, '#f2c585')}${circle(338, 206, 7, '#8fdcd7')}${circle(132, 62, 6, '#8fdcd7')}`,
  )

/** The background of a page's header, which fades into the page's own colour. */
export const backdrop = (colour, height) =>
  svg(
    750,
    height,
    `<defs><linearGradient id="fade" ${down}><stop stop-color="${colour}" stop-opacity=".32"/><stop offset=".45" stop-color="${colour}" stop-opacity=".17"/><stop offset="1" stop-color="${colour}" stop-opacity="0"/></linearGradient></defs>${box(0, 0, 750, height, 0, 'url(#fade)')}`,
    { scale: 1, smooth: true },
  )

/** The background of the day's main figure. */
export const figureGround = () =>
  svg(
    686,
    200,
    `<defs>${gradient('ground', ['#e2f6f5', '#f2fbfa'], 'x2="1" y2="0"')}${gradient('area', ['#a6e2de', '#e6f7f6'])}</defs>${box(0, 0, 686, 200, 16, 'url(#ground)')}
    <path d="M380 172c40 0 50-50 92-50s44 24 82 14 46-76 132-86v134a16 16 0 0 1-16 16H380z" fill="url(#area)" opacity=".6"/>
    <path d="M380 172c40 0 50-50 92-50s44 24 82 14 46-76 132-86" fill="none" stroke="#7fd6d0" stroke-width="4"/>`,
  )

/** A large button with an icon, a name and a hint. */
export const choice = (name, title, hint, tone) =>
  svg(
    560,
    168,
    `<defs>${shadow}</defs>${card(20, 12, 520, 132, 28)}${box(48, 38, 80, 80, 24, tones[tone])}${icon(name, '#fff', 48, 64, 54)}
    ${text(title, 156, 74, 32, '#323232', bold)}${text(hint, 156, 110, 24, '#989aa0')}${icon('chevron-circle', mix(tones[tone], 55), 40, 472, 58)}`,
  )

/** A line across a list. */
export const divider = (words) =>
  svg(
    750,
    72,
    `<path d="M32 36h246M472 36h246" stroke="#dfe4e4" stroke-width="2"/>${text(words, 375, 37, 24, '#989aa0', `${centred} ${middle}`)}`,
  )

const initial = (fill) => `<path fill="${fill}" d="M3 6h8l5 14 5-14h8L20 27h-8z"/>`
/** The letter by which a browser's tabs and lists show the app. */
export const letter = () => svg(32, 32, initial('#37c2bb'), { scale: 2 })
/** The letter in the middle of a square, `part` of it wide. */
export const launcher = (size, part, colour = '#fff', ground = '') => {
  const margin = (size * (1 - part)) / 2
  const place = `translate(${margin} ${margin}) scale(${(size * part) / 32})`
  return svg(size, size, `${ground}<g transform="${place}">${initial(colour)}</g>`, { scale: 1 })
}
/** The installed app's icon. */
export const appIcon = (size, round = 0) => launcher(size, 0.7, '#fff', box(0, 0, size, size, round, '#37c2bb'))

export const wordmark = () =>
  svg(
    160,
    32,
    `${icon('vnx-icon', '', 30, 0, 1)}<path fill="none" stroke="#1f9e98" stroke-width="3.6" stroke-linejoin="round" stroke-linecap="round" d="M42 9l6 14 6-14M74 16a7 7 0 1 1-14 0a7 7 0 0 1 14 0zM82 23V9h6a4.5 4.5 0 0 1 0 9h-6M88 18l5 5M101 23V9l10 14V9M129 9h-9v14h9M120 16h8M137 9l11 14M148 9l-11 14"/>`,
    { scale: 3 },
  )

const phone = (x, y, width, height, content) => `<g transform="translate(${x} ${y})">
  ${card(0, 0, width, height, 44, '#28595a')}${box(10, 10, width - 20, height - 20, 35, '#f5f9f9')}${box(width / 2 - 40, 20, 80, 14, 7, '#28595a')}
  <clipPath id="screen">${box(10, 10, width - 20, height - 20, 35)}</clipPath><g clip-path="url(#screen)">${content}</g></g>`

/** Four items in two rows, each with the beginning of its name. */
const shelf = (x, y, size) =>
  each(window, (look, at) => {
    const [left, top] = [x + (at % 2) * (size + 16), y + Math.floor(at / 2) * (size + 46)]
    return (
      box(left, top, size, size + 30, 14, '#fff') +
      goods(look, left + 8, top + 4, size - 16) +
      bar(left + 14, top + size + 4, size * 0.5, 10)
    )
  })

const splashes = {
  /** All new: the shop on one phone. */
  shop: () => {
    const features = each(['stock-in', 'file-add', 'label', 'usergroup'], (name, at) => {
      const colour = Object.values(tones)[at]
      return box(30 + at * 68, 218, 54, 54, 16, mix(colour, 13)) + icon(name, colour, 32, 41 + at * 68, 229)
    })
    const figures =
      box(26, 106, 268, 92, 16, '#37c2bb') + bar(46, 128, 70, 10, '#a8e6e2') + bar(46, 152, 130, 20, '#fff')
    const screen =
      icon('vnx-icon', '', 36, 30, 54) + bar(76, 66, 90, 12, '#bfe0de') + figures + features + shelf(26, 292, 126)
    return (
      phone(215, 120, 320, 600, screen) +
      goods('lady-red-gold', 30, 470, 270, -6) +
      goods('classic-green-gold', 490, 240, 260, 8)
    )
  },
  /** Two shops, one deal, and the search by photo. */
  trade:
    () => `<path d="M170 400C230 190 520 190 580 400" fill="none" stroke="#7fd6d0" stroke-width="5" stroke-dasharray="2 16" stroke-linecap="round"/>
    ${card(90, 400, 160, 160, 40)}${icon('shop', tones.goods, 92, 124, 434)}${card(500, 400, 160, 160, 40)}${icon('store', tones.trade, 92, 534, 434)}
    ${disc('cooperate', 375, 245, 66, '#37c2bb')}${goods('flap-caramel-gold', 235, 370, 280)}
    ${card(100, 620, 550, 92, 46)}${icon('camera', '#37c2bb', 44, 132, 644)}${bar(200, 660, 220)}${button('AI 识图', 490, 640, 134, 52, '#37c2bb', '#fff')}`,
  /** Bought, stored, sold. */
  stock: () => {
    const rows = [
      ['stock-in', 'lady-cream-gold', tones.goods],
      ['stock', 'chronograph-black-steel', tones.sales],
      ['bill', 'boston-brown-gold', tones.notice],
    ]
    return (
      card(110, 190, 530, 500, 32) +
      each(rows, ([name, look, colour], at) => {
        const y = 222 + at * 150
        return (
          box(142, y, 466, 132, 20, mix(colour, 8)) +
          goods(look, 158, y + 4, 124) +
          bar(306, y + 40, 150, 14, mix(colour, 40)) +
          bar(306, y + 74, 90, 12, mix(colour, 20)) +
          disc(name, 552, y + 66, 32, colour)
        )
      })
    )
  },
  figures: () => `${card(90, 190, 570, 400, 32)}${bar(130, 232, 120, 14, '#bfe0de')}${bar(130, 266, 190, 26, '#37c2bb')}
    ${each([120, 170, 140, 210, 180, 250], (height, at) => box(136 + at * 84, 550 - height, 48, height, 12, at === 5 ? '#37c2bb' : '#c9ecea'))}
    <path d="M160 400l84-46 84 26 84-74 84 26 84-80" fill="none" stroke="#f2b15c" stroke-width="6" stroke-linecap="round" stroke-linejoin="round"/><circle cx="580" cy="252" r="11" fill="#fff" stroke="#f2b15c" stroke-width="6"/>
    ${card(70, 560, 250, 150, 28)}<circle cx="140" cy="635" r="42" fill="none" stroke="#c9ecea" stroke-width="20"/><path d="M140 593a42 42 0 0 1 30 72" fill="none" stroke="#37c2bb" stroke-width="20"/>${bar(208, 612, 80)}${bar(208, 642, 54)}
    ${goods('flap-white-gold', 420, 480, 250, 4)}`,
}
/** One page of the introduction. */
export const splash = (name) =>
  svg(
    750,
    800,
    `<defs>${shadow}</defs>${circle(375, 430, 300, '#fff', 0.55)}${splashes[name]()}${sparkle(120, 170, 2, '#37c2bb')}${sparkle(640, 150, 1.4, '#f2b15c')}`,
    { scale: 1.2 },
  )
export const splashGround = () =>
  svg(750, 1624, `<defs>${gradient('ground', ['#cdf0ed', '#fff'])}</defs>${box(0, 0, 750, 1624, 0, 'url(#ground)')}`, {
    scale: 1,
    smooth: true,
  })

/** A wide picture with words on the left and two items on the right. */
export const banner = (title, line, looks, ground, { width = 750, height = 380, round = 0 } = {}) => {
  const [x, y, top] = [width * 0.78, height * 0.56, height * 0.55]
  const items = each(looks, (look, at) =>
    goods(look, x + (at - 0.5) * width * 0.17 - height * 0.31, height * (0.22 + at * 0.1), height * 0.62),
  )
  return svg(
    width,
    height,
    `<defs>${gradient('ground', ground, across)}</defs>${box(0, 0, width, height, round, 'url(#ground)')}${circle(x, y, height * 0.52, '#fff', 0.12)}${circle(x, y, height * 0.37, '#fff', 0.16)}
    ${items}${text(title, 48, top, 50, '#fff', bold)}${text(line, 50, top + 46, 26, '#fff', 'opacity=".85"')}`,
    { scale: 1.2 },
  )
}

/** A single item. */
export const item = (look) => svg(160, 160, goods(look, 0, 0, 160))

/** For popular items. */
export const flame = () =>
  svg(
    160,
    160,
    `<defs>${gradient('fire', ['#ffb04d', '#f54622'])}${gradient('core', ['#ffe9a8', '#ffb648'])}</defs>
    <path d="M84 10c8 24 44 44 44 84 0 32-22 54-48 54s-48-22-48-52c0-22 12-34 22-48 2 14 6 20 14 24 4-22 2-42 16-62z" fill="url(#fire)"/>
    <path d="M82 78c4 16 20 24 20 42 0 14-10 24-22 24s-22-10-22-24c0-10 6-16 10-22 2 6 4 8 8 10 2-10 0-20 6-30z" fill="url(#core)"/>`,
  )

const showcase = () =>
  each(window, (look, at) => {
    const [x, y] = [124 + (at % 2) * 256, 270 + Math.floor(at / 2) * 253]
    return box(x, y, 246, 243, 16, '#f4f3f0') + goods(look, x + 13, y + 11, 220)
  })
const face = (who, x, y) =>
  `<clipPath id="${who}">${circle(x + 36, y + 36, 36, '#fff')}</clipPath><g clip-path="url(#${who})"><g transform="translate(${x} ${y}) scale(.45)">${head(who).html.replace(/<\/?svg[^>]*>/g, '')}</g></g>`
const said = (words, x, y, width, fill, ink) =>
  box(x, y, width, 72, 20, fill) + text(words, x + 24, y + 37, 28, ink, middle)
/** A dealer asks for a bag that another one has. */
export const talk =
  () => `${face('female', 130, 282)}${said('客户在店里，求这只同款', 220, 282, 350, '#f1f4f4', '#323232')}
  ${box(220, 370, 210, 196, 20, '#f4f3f0')}${goods('flap-black-gold', 230, 372, 190)}
  ${said('有现货，全套带小票', 252, 594, 290, '#37c2bb', '#fff')}${face('male', 554, 594)}${said('马上安排发您', 336, 682, 206, '#37c2bb', '#fff')}`

/** An advertisement over a page. The page adds the real button where one is drawn. */
export const advert = (title, line, label, ground, content = showcase) =>
  svg(
    750,
    1000,
    `<defs>${gradient('ground', ground)}<clipPath id="frame">${box(64, 48, 622, 904, 40)}</clipPath></defs>
    <g clip-path="url(#frame)">${box(0, 0, 750, 1000, 0, 'url(#ground)')}${circle(650, 90, 300, '#fff', 0.09)}${circle(60, 900, 240, '#fff', 0.07)}</g>
    ${text(title, 375, 158, 58, '#fff', `${bold} ${centred} letter-spacing="4"`)}${text(line, 375, 212, 28, '#fff', `${centred} opacity=".92"`)}
    ${box(104, 250, 542, 536, 28, '#fff')}${content()}${button(label, 148, 818, 454, 92, '#fff', ground[1])}`,
    { scale: 1.2 },
  )

/** A full-page offer, with a button near the bottom if it has a label. */
export const poster = (title, lines, ground, height, label) =>
  svg(
    750,
    height,
    `<defs>${gradient('ground', ground)}${shadow}</defs>${box(0, 0, 750, height, 0, 'url(#ground)')}${circle(375, 470, 330, '#fff', 0.1)}${circle(375, 470, 240, '#fff', 0.1)}
    ${text(title, 375, 150, 64, '#fff', `${bold} ${centred}`)}${goods('lady-caramel-gold', 20, 260, 300)}${goods('flap-black-gold', 225, 350, 300)}${goods('classic-blue-steel', 430, 260, 300)}
    ${card(48, 730, 654, lines.length * 110 + 40, 32)}${each(lines, ([name, words, hint], at) => {
      const y = 805 + at * 110
      return (
        disc(name, 118, y, 36, mix(ground[1], 12), ground[1]) +
        text(words, 178, y - 7, 30, '#323232', bold) +
        text(hint, 178, y + 29, 24, '#989aa0')
      )
    })}${label ? button(label, 95, height - 190, 560, 100, '#fff', ground[1]) : ''}`,
    { scale: 1 },
  )

/** The head of a payment code's card. */
export const paymentHead = () =>
  svg(
    600,
    200,
    `<defs>${gradient('ground', ['#43d0c8', '#22a39d'], across)}</defs>${box(0, 0, 600, 200, 0, 'url(#ground)')}${circle(520, 20, 130, '#fff', 0.08)}${circle(70, 210, 110, '#fff', 0.08)}${icon('qrcode', '#fff', 88, 256, 56)}`,
  )

/** The head of the notes about a new version. */
export const news = () =>
  svg(
    590,
    280,
    `<defs>${gradient('ground', ['#37c2bb', '#7fdcd6'], across)}</defs><path d="M0 0h590v236q-295 70-590 0z" fill="url(#ground)"/>${circle(430, 120, 118, '#fff', 0.12)}${circle(430, 120, 90, '#fff', 0.14)}${icon('rocket', '#fff', 120, 370, 60)}
    ${text('发现新版本', 48, 122, 46, '#fff', bold)}${text('看看这次更新了什么', 50, 166, 24, '#fff', 'opacity=".9"')}${sparkle(330, 40, 1.3, '#fff')}${sparkle(550, 190, 1, '#fff')}`,
  )

/** The shop on a customer's phone. */
export const shopOnPhone = () =>
  svg(
    574,
    340,
    `<defs>${gradient('ground', ['#dff5f3', '#f2fbfa'], across)}${shadow}<clipPath id="frame">${box(0, 0, 574, 340, 16)}</clipPath></defs>
    <g clip-path="url(#frame)">${box(0, 0, 574, 340, 0, 'url(#ground)')}${phone(162, 34, 250, 420, icon('shop', '#37c2bb', 32, 28, 48) + bar(70, 58, 100, 12, '#bfe0de') + shelf(24, 94, 94))}
    ${each(
      [
        ['wechat-filled', 52, 96, '#2bb741'],
        ['usergroup', 60, 214, tones.sales],
        ['logo-miniprogram', 454, 90, '#37c2bb'],
        ['share1', 446, 208, tones.notice],
      ],
      ([name, x, y, colour]) => card(x, y, 72, 72, 36) + icon(name, colour, 40, x + 16, y + 16),
    )}</g>`,
  )

/** The steps of something, in a row. */
export const steps = (...list) => {
  const width = 750 / list.length
  return svg(
    750,
    196,
    box(0, 0, 750, 196, 0, '#fff') +
      each(list, ([name, words], at) => {
        const x = width * (at + 0.5)
        const way = at
          ? `<path d="M${x - width + 62} 76h${width - 124}" stroke="#a6e2de" stroke-width="4" stroke-dasharray="2 12" stroke-linecap="round"/>`
          : ''
        return way + disc(name, x, 76, 40, '#e6f7f6', tones.goods) + text(words, x, 156, 26, '#323232', centred)
      }),
  )
}

/**
 * The outline of a page that shows what a setting does. A row has an icon, words and chips; the marked rows are those
 * that the setting changes.
 */
export const sketch = (...rows) => {
  const height = 36 + rows.length * 92
  const parts = each(rows, ({ sign, words, chips = [], marked }) => {
    const drawing = drawIcon(sign).replaceAll("'#000'", marked ? "'#37c2bb'" : "'#a9c9c7'")
    return `<div class="${marked ? 'marked' : ''}"><svg width="36" height="36" viewBox="0 0 24 24">${drawing}</svg><b>${words}</b>${each(chips, (chip) => (chip === '→' ? '→' : `<i>${chip}</i>`))}</div>`
  })
  const style = `
    main { display: grid; gap: 12px; box-sizing: border-box; height: ${height}px; padding: 24px; border-radius: 16px; background: linear-gradient(#e4f5f4, #f3faf9); font-size: 24px }
    div { display: flex; align-items: center; gap: 14px; padding: 0 20px; border-radius: 12px; background: #ffffffb3; color: #9fb9b7; white-space: nowrap }
    .marked { background: #fff; box-shadow: 0 0 0 3px #37c2bb, 0 8px 20px #37c2bb33 }
    b { flex: 1; color: #323232; font-weight: 500 }
    i { padding: 4px 14px; border-radius: 8px; background: #e6f7f6; color: #1a9d96; font-style: normal; font-size: 22px }`
  return { width: 574, height, html: `<style>${style}</style><main>${parts}</main>` }
}
