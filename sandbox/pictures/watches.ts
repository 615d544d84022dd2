import { leather, plate, stitches } from './studio.ts'

const around = (count: number, draw: (index: number) => string) =>
  Array.from(
    { length: count },
    (_, index) => `<g transform="rotate(${(index * 360) / count} 400 390)">${draw(index)}</g>`,
  ).join('')

const bracelet = () => {
  const links = Array.from({ length: 30 }, (_, index) => {
    const y = 18 + index * 25
    const half = 62 + 26 * (1 - Math.min(1, Math.abs(y - 390) / 370))
    const link = (x: number, width: number, fill: string) =>
      `<rect x="${x}" y="${y}" width="${width}" height="23" rx="5" fill="url(#${fill})" stroke="#000" stroke-opacity=".28"/>`
    return (
      link(400 - half, half * 0.62, 'metalAcross') +
      link(400 + half * 0.38, half * 0.62, 'metalAcross') +
      link(400 - half * 0.4, half * 0.8, 'metalAcross')
    )
  })
  return links.join('')
}
const band = () =>
  leather('M332 10H468L486 390L468 770H332L314 390Z') +
  stitches('M344 10L328 390L344 770M456 10L472 390L456 770') +
  `<path d="M332 10H468L486 390L468 770H332L314 390Z" fill="url(#metalAcross)" opacity=".12"/>`

/** The mark of an hour. */
const baton = (width: number, top: number, length: number) =>
  `<rect x="${400 - width / 2}" y="${top}" width="${width}" height="${length}" rx="1.5" fill="url(#metalAcross)" stroke="#000" stroke-opacity=".35"/><path d="M400 ${top + 2}v${length - 4}" stroke="#fff" stroke-opacity=".8" stroke-width="${width / 3}"/>`

const hand = (angle: number, length: number, width: number) =>
  `<g transform="rotate(${angle} 400 390)"><path d="M${400 - width} 402L${400 - width * 0.6} ${390 - length}L400 ${382 - length}L${400 + width * 0.6} ${390 - length}L${400 + width} 402Z" fill="url(#metalAcross)" stroke="#000" stroke-opacity=".35"/></g>`
const hands = () =>
  hand(304, 66, 7) +
  hand(58, 98, 6) +
  `<g transform="rotate(204 400 390)"><path d="M400 420V286" stroke="#c2463c" stroke-width="2.4"/></g><circle cx="400" cy="390" r="7" fill="url(#metal)" stroke="#000" stroke-opacity=".4"/>`
const glass = '<path d="M292 350A118 118 0 0 1 440 280Q340 318 300 432Q286 400 292 350Z" fill="#fff" opacity=".13"/>'
const crown = plate(566, 390, 22, 40, 6)
const lugs =
  '<path d="M306 268L322 230H478L494 268V512L478 550H322L306 512Z" fill="url(#metalAcross)" stroke="#000" stroke-opacity=".3"/>'
const caseOf = (radius: number) =>
  `<circle cx="400" cy="394" r="${radius}" fill="#000" opacity=".3" filter="url(#blur4)"/><circle cx="400" cy="390" r="${radius}" fill="url(#metal)" stroke="#000" stroke-opacity=".35"/>`
const dial = (radius: number) =>
  `<circle cx="400" cy="390" r="${radius}" fill="url(#dial)" stroke="#000" stroke-opacity=".5" stroke-width="3"/>`
const marks = (inner = 96, outer = 116) =>
  around(60, () => `<path d="M400 ${390 - outer - 3}v4" stroke="#fff" stroke-opacity=".6" stroke-width="1.4"/>`) +
  around(12, (hour) => baton(hour % 3 ? 7 : 11, 390 - outer + 5, outer - inner))
const date =
  '<rect x="480" y="378" width="33" height="24" rx="2" fill="#fbfaf7" stroke="#000" stroke-opacity=".4"/><text x="496" y="396.5" font-family="Georgia,serif" font-size="18" text-anchor="middle" fill="#222">8</text>'
const lying = (drawing: string) =>
  `<g transform="translate(26 20)" opacity=".3" filter="url(#blur18)"><path d="M330 20H470L560 390L470 780H330L250 390Z" fill="#4b4037"/></g><g transform="rotate(-7 400 390)">${drawing}</g>`

/** All watches are seen from above. The colour is that of the dial or of the band. */
export const watches = {
  /** Fluted bezel and bracelet. */
  classic: () =>
    lying(
      bracelet() +
        lugs +
        crown +
        caseOf(154) +
        around(72, () => '<path d="M396 240L400 262L404 240Z" fill="#000" opacity=".28"/>') +
        dial(126) +
        marks() +
        date +
        hands() +
        glass,
    ),
  /** A turning bezel with sixty minutes. */
  diver: () =>
    lying(
      bracelet() +
        lugs +
        crown +
        caseOf(160) +
        '<circle cx="400" cy="390" r="152" fill="url(#leatherDark)"/><circle cx="400" cy="390" r="152" fill="url(#dial)" opacity=".6"/>' +
        around(12, (hour) =>
          hour
            ? '<path d="M400 243v16" stroke="#fff" stroke-opacity=".85" stroke-width="4"/>'
            : '<path d="M390 243h20l-10 17Z" fill="#fff"/>',
        ) +
        dial(122) +
        around(12, (hour) =>
          hour % 3
            ? '<circle cx="400" cy="290" r="10" fill="#f6f4ea" stroke="url(#metal)" stroke-width="3"/>'
            : '<rect x="393" y="280" width="14" height="27" rx="2" fill="#f6f4ea" stroke="url(#metal)" stroke-width="3"/>',
        ) +
        hands() +
        glass,
    ),
  /** Three small dials. */
  chronograph: () =>
    lying(
      bracelet() +
        lugs +
        crown +
        plate(550, 316, 24, 20, 5) +
        plate(550, 464, 24, 20, 5) +
        caseOf(156) +
        '<circle cx="400" cy="390" r="147" fill="#1f1e20"/>' +
        around(24, () => '<path d="M400 247v11" stroke="#fff" stroke-opacity=".75" stroke-width="2.5"/>') +
        dial(124) +
        marks(102, 118) +
        [
          [348, 390],
          [452, 390],
          [400, 442],
        ]
          .map(
            ([x, y]) =>
              `<circle cx="${x}" cy="${y}" r="28" fill="#f3f1ea" opacity=".92" stroke="#000" stroke-opacity=".4"/><path d="M${x} ${y}l9-17" stroke="#333" stroke-width="2.5"/><circle cx="${x}" cy="${y}" r="20" fill="none" stroke="#555" stroke-dasharray="1.500 5" stroke-width="4"/>`,
          )
          .join('') +
        hands() +
        glass,
    ),
  /** Thin, on a leather band. */
  dress: () =>
    lying(
      band() +
        '<path d="M312 272L330 236H470L488 272V508L470 544H330L312 508Z" fill="url(#metalAcross)"/>' +
        crown +
        caseOf(150) +
        '<circle cx="400" cy="390" r="136" fill="#f7f4ec" stroke="#000" stroke-opacity=".4" stroke-width="2"/>' +
        around(60, () => '<path d="M400 262v5" stroke="#444" stroke-width="1.2"/>') +
        around(12, (hour) => baton(hour % 3 ? 6 : 9, 274, hour % 3 ? 24 : 32)) +
        hands() +
        glass,
    ),
  /** A rectangular case on a leather band. */
  square: () =>
    lying(
      band() +
        '<rect x="300" y="252" width="200" height="282" rx="16" fill="#000" opacity=".3" filter="url(#blur4)"/><rect x="300" y="246" width="200" height="286" rx="16" fill="url(#metal)" stroke="#000" stroke-opacity=".35"/>' +
        plate(506, 390, 14, 26, 5) +
        '<rect x="322" y="284" width="156" height="210" rx="4" fill="#f7f4ec" stroke="#000" stroke-opacity=".45" stroke-width="2"/><rect x="352" y="322" width="96" height="134" fill="none" stroke="#333" stroke-opacity=".7" stroke-width="3" stroke-dasharray="2 4"/>' +
        [
          'XII,400,312',
          'I,440,312',
          'XI,358,312',
          'II,463,338',
          'III,463,396',
          'IV,463,452',
          'V,440,484',
          'VI,400,484',
          'VII,358,484',
          'VIII,338,452',
          'IX,337,396',
          'X,337,338',
        ]
          .map((mark) => mark.split(','))
          .map(
            ([text, x, y]) =>
              `<text x="${x}" y="${y}" font-family="Georgia,'Noto Serif CJK SC',serif" font-size="${text === 'VIII' ? 14 : 19}" text-anchor="middle" fill="#26242a">${text}</text>`,
          )
          .join('') +
        `<g transform="translate(120 117) scale(.7)">${hands().replace(/<g transform="rotate\(204.*?<\/g>/, '')}</g>`,
    ),
  /** Eight sides, eight screws. */
  octagon: () =>
    lying(
      bracelet() +
        lugs +
        plate(554, 390, 20, 34, 4) +
        '<path d="M338 236H462L550 326V454L462 544H338L250 454V326Z" fill="#000" opacity=".3" filter="url(#blur4)"/><path d="M338 232H462L552 322V458L462 548H338L248 458V322Z" fill="url(#metal)" stroke="#000" stroke-opacity=".4" stroke-width="2"/>' +
        `<g transform="rotate(22.500 400 390)">${around(8, () => '<circle cx="400" cy="248" r="7" fill="url(#metalAcross)" stroke="#000" stroke-opacity=".5"/><path d="M395 248h10" stroke="#000" stroke-opacity=".6" stroke-width="2"/>')}</g>` +
        dial(122) +
        marks() +
        date +
        hands() +
        glass,
    ),
}
