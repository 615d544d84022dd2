import { chain, shadow } from './studio.ts'

const podium = `${shadow(700, 420)}<path d="M196 560V670Q196 712 400 712T604 670V560Z" fill="#ddd5cb"/><path d="M196 560V670Q196 712 400 712T604 670V560Z" fill="url(#lamp)"/><ellipse cx="400" cy="560" rx="204" ry="44" fill="#f3eee7"/><ellipse cx="400" cy="560" rx="204" ry="44" fill="none" stroke="#fff" stroke-width="2"/>`
const cast = (width: number) =>
  `<ellipse cx="412" cy="566" rx="${width / 2}" ry="13" fill="#3d322a" opacity=".45" filter="url(#blur4)"/>`

const stone = (x: number, y: number, size: number) => {
  const at = (dx: number, dy: number) => `${x + dx * size} ${y + dy * size}`
  return `<path d="M${at(-1, -0.25)}L${at(-0.55, -0.8)}H${x + 0.55 * size}L${at(1, -0.25)}L${at(0, 1)}Z" fill="#f4f8fb" stroke="#5d6a74" stroke-opacity=".55" stroke-width="1.5"/><path d="M${at(-1, -0.25)}H${x + size}M${at(-0.55, -0.8)}L${at(-0.35, -0.25)}L${at(0, 1)}L${at(0.35, -0.25)}L${at(0.55, -0.8)}M${at(-0.35, -0.25)}L${at(0, -0.8)}L${at(0.35, -0.25)}" fill="none" stroke="#5d6a74" stroke-opacity=".4" stroke-width="1.3"/><path d="M${at(-0.55, -0.8)}L${at(-0.35, -0.25)}H${x - size}Z" fill="#fff" opacity=".8"/>`
}
const hoop = (x: number, y: number, rx: number, ry: number, thick: number) =>
  `<ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${ry}" fill="none" stroke="#3a2a18" stroke-opacity=".5" stroke-width="${thick + 3}"/><ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${ry}" fill="none" stroke="url(#metal)" stroke-width="${thick}"/><ellipse cx="${x - 1}" cy="${y - 2}" rx="${rx + thick / 4}" ry="${ry + thick / 4}" fill="none" stroke="#fff" stroke-opacity=".55" stroke-width="${thick / 8}"/>`
const clover = (x: number, y: number, size: number) => {
  const leaf = (radius: number, fill: string) =>
    [
      [-1, 0],
      [1, 0],
      [0, -1],
      [0, 1],
    ]
      .map(
        ([dx, dy]) =>
          `<circle cx="${x + dx! * size * 0.72}" cy="${y + dy! * size * 0.72}" r="${radius}" fill="${fill}"/>`,
      )
      .join('')
  return `<g>${leaf(size * 0.78, '#4a3720')}${leaf(size * 0.74, 'url(#metal)')}${leaf(size * 0.58, 'url(#dial)')}<rect x="${x - size * 0.6}" y="${y - size * 0.6}" width="${size * 1.2}" height="${size * 1.2}" transform="rotate(45 ${x} ${y})" fill="url(#dial)"/><circle cx="${x}" cy="${y}" r="${size * 0.13}" fill="url(#metal)"/></g>`
}
/** Points on the curve of a necklace, from one shoulder to the other. */
const onNeck = (count: number, depth: number, half: number) =>
  Array.from({ length: count }, (_, index) => {
    const t = (index / (count - 1)) * 2 - 1
    return [400 + half * Math.sin((t * Math.PI) / 2), 150 + depth * Math.cos((t * Math.PI) / 2) ** 0.85] as const
  })
const bust =
  '<path d="M250 90Q262 250 170 330Q150 560 250 860H550Q650 560 630 330Q538 250 550 90Q400 40 250 90Z" transform="translate(18 16)" fill="#4b4037" opacity=".28" filter="url(#blur18)"/><path d="M250 90Q262 250 170 330Q150 560 250 860H550Q650 560 630 330Q538 250 550 90Q400 40 250 90Z" fill="#e9e2d9"/><path d="M250 90Q262 250 170 330Q150 560 250 860H550Q650 560 630 330Q538 250 550 90Q400 40 250 90Z" fill="url(#lamp)"/>'

export const jewellery = {
  solitaire: () =>
    podium +
    cast(230) +
    hoop(400, 440, 112, 118, 19) +
    '<path d="M372 322L384 344H416L428 322Z" fill="url(#metalAcross)"/>' +
    stone(400, 290, 50),
  band: () =>
    podium +
    cast(250) +
    hoop(400, 436, 122, 122, 34) +
    [-64, -40, -14, 14, 40, 64]
      .map(
        (angle) =>
          `<g transform="rotate(${angle} 400 436)"><circle cx="400" cy="314" r="9" fill="#f5f9fc" stroke="#6a6a6a" stroke-opacity=".6"/><path d="M394 314h12M400 308v12" stroke="#8a97a0" stroke-opacity=".6"/></g>`,
      )
      .join(''),
  bangle: () =>
    podium +
    cast(350) +
    hoop(400, 442, 182, 122, 28) +
    [-62, -28, 28, 62]
      .map((angle) => {
        const [x, y] = [400 + 182 * Math.sin((angle * Math.PI) / 180), 442 + 122 * Math.cos((angle * Math.PI) / 180)]
        return `<circle cx="${x}" cy="${y}" r="9" fill="url(#metalAcross)" stroke="#3a2a18" stroke-opacity=".6"/><path d="M${x - 7} ${y}h14" stroke="#3a2a18" stroke-opacity=".7" stroke-width="2.5"/>`
      })
      .join(''),
  clover: () => bust + chain('M236 160C270 340 330 420 400 440C470 420 530 340 564 160', 5) + clover(400, 474, 40),
  pearls: () =>
    bust +
    onNeck(33, 300, 178)
      .map(
        ([x, y]) =>
          `<circle cx="${x + 3}" cy="${y + 7}" r="14" fill="#4b4037" opacity=".25"/><circle cx="${x}" cy="${y}" r="14" fill="#f4ede4" stroke="#b9a999" stroke-opacity=".7"/><circle cx="${x - 4}" cy="${y - 5}" r="4.5" fill="#fff"/>`,
      )
      .join(''),
  bracelet: () =>
    podium +
    cast(360) +
    chain('M222 452C222 330 578 330 578 452', 9) +
    chain('M222 452C232 590 568 590 578 452', 9) +
    [
      [262, 528],
      [330, 551],
      [400, 558],
      [470, 551],
      [538, 528],
    ]
      .map(([x, y]) => clover(x!, y!, 21))
      .join(''),
  earrings: () =>
    [300, 500]
      .map(
        (x) =>
          `<ellipse cx="${x + 16}" cy="446" rx="46" ry="128" fill="#4b4037" opacity=".3" filter="url(#blur18)"/>${hoop(x, 522, 42, 54, 13)}<rect x="${x - 4}" y="332" width="8" height="30" fill="url(#metalAcross)"/>${stone(x, 312, 32)}${clover(x, 414, 52)}`,
      )
      .join(''),
}
