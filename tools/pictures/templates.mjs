import { icon } from './drawing.mjs'

/** A colour for each part of the shop's work. */
export const tones = {
  goods: '#1fa9a2',
  sales: '#3f7fd0',
  trade: '#ff5810',
  tools: '#7a67d8',
  warning: '#f54622',
  notice: '#f09918',
  grey: '#7f888b',
}

export const mix = (colour, part, ground = '#fff') => `color-mix(in srgb, ${colour} ${part}%, ${ground})`

/** A picture of `width` by `height` rpx, with three pixels for each point of a phone. */
export const svg = (width, height, content, more) => ({
  width,
  height,
  html: `<svg width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${content}</svg>`,
  ...more,
})

/** A single icon, for example for a tab. */
export const plain = (name, colour, size = 48) => svg(size, size, icon(name, colour, size))

const rounded = (size, fill) => `<rect width="${size}" height="${size}" rx="${size * 0.3}" fill="${fill}"/>`

/** The tile of a feature: an icon over a pale background with a spot of the area's colour. */
export const tile = (name, tone = 'goods', size = 80) => {
  const colour = tones[tone]
  return svg(
    size,
    size,
    `${rounded(size, mix(colour, 11))}<circle cx="${size * 0.63}" cy="${size * 0.62}" r="${size * 0.2}" fill="${mix(colour, 34)}"/>${icon(name, colour, size * 0.6, size * 0.2, size * 0.2)}`,
  )
}

/** A filled tile for a company or a channel, which is also readable at a small size over photos. */
export const mark = (name, colour, size = 80) =>
  svg(size, size, `${rounded(size, colour)}${icon(name, '#fff', size * 0.62, size * 0.19, size * 0.19)}`)

const word = (text, x, y, size, colour, more = '') =>
  `<text x="${x}" y="${y}" font-size="${size}" fill="${colour}" text-anchor="middle" dominant-baseline="central" font-weight="700" ${more}>${text}</text>`

/** The same with one or two characters. */
export const sign = (text, colour, ink = '#fff', size = 80) =>
  svg(size, size, rounded(size, colour) + word(text, size / 2, size * 0.49, size * (text.length > 1 ? 0.5 : 0.58), ink))

/** A small label beside a name. */
export const badge = (text, colour, width, ink = '#fff') =>
  svg(
    width,
    32,
    `<rect width="${width}" height="32" rx="8" fill="${colour}"/>${word(text, width / 2, 16, 20, ink, 'letter-spacing="1"')}`,
  )

export const medal = (place, [light, dark]) =>
  svg(
    48,
    56,
    `<path d="M13 2h8l5 16-10 3zM35 2h-8l-5 16 10 3z" fill="${mix(dark, 55)}"/><circle cx="24" cy="34" r="20" fill="${dark}"/><circle cx="24" cy="33" r="19" fill="${light}"/><circle cx="24" cy="33" r="14.5" fill="none" stroke="#fff" stroke-opacity=".7" stroke-width="2"/>${word(place, 24, 33, 22, '#fff')}`,
  )

/** Pictures for people and shops without a photo. */
const heads = {
  female: [
    '#f6d9d2',
    `<path d="M44 74c0-50 72-50 72 0 0 18 6 26 8 38H36c2-12 8-20 8-38z" fill="#6b4a44"/><path d="M24 160c2-32 26-42 56-42s54 10 56 42z" fill="#e98f80"/><path d="M68 98h24v20c0 16-24 16-24 0z" fill="#f0bfa9"/><ellipse cx="80" cy="78" rx="24" ry="28" fill="#fbd5c2"/><path d="M55 78c-2-30 34-38 48-16 4 6 3 12 2 16-10-2-20-8-25-17-4 9-14 16-25 17z" fill="#6b4a44"/>`,
  ],
  male: [
    '#cfe9e7',
    `<path d="M24 160c2-32 26-42 56-42s54 10 56 42z" fill="#2f8f8a"/><path d="M68 98h24v20c0 16-24 16-24 0z" fill="#eab79c"/><path d="M62 120l18 22 18-22 10 3-18 37H70l-18-37z" fill="#fff"/><ellipse cx="80" cy="78" rx="25" ry="29" fill="#fad2bb"/><path d="M54 78c-6-34 14-42 30-40 20 0 28 16 22 40-4-4-5-10-6-15-14 2-28 0-36-7-4 6-6 14-10 22z" fill="#454b52"/>`,
  ],
  shop: [
    '#d8f0ee',
    `<path d="M38 76h84v50H38z" fill="#fff"/><path d="M50 88h26v24H50z" fill="${mix('#37c2bb', 35)}"/><path d="M88 88h22v38H88z" fill="#37c2bb"/><path d="M40 42h80l10 28H30z" fill="#1f9e98"/><path d="M30 70h20a10 10 0 0 1-20 0zM70 70h20a10 10 0 0 1-20 0zM110 70h20a10 10 0 0 1-20 0z" fill="#37c2bb"/><path d="M50 70h20a10 10 0 0 1-20 0zM90 70h20a10 10 0 0 1-20 0z" fill="#f2b15c"/><path d="M32 126h96" stroke="#1f9e98" stroke-width="5" stroke-linecap="round"/>`,
  ],
}
export const head = (who) =>
  svg(160, 160, `<rect width="160" height="160" fill="${heads[who][0]}"/>${heads[who][1]}`, { scale: 1.2 })
