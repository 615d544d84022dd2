import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { icons, signs } from './icons.mjs'

const require = createRequire(import.meta.url)
const set = require('@iconify-json/tdesign/icons.json').icons
const pathKit = await require('pathkit-wasm/bin/pathkit.js')({
  wasmBinary: readFileSync(require.resolve('pathkit-wasm/bin/pathkit.wasm')),
})

const short = (path) =>
  path
    .replace(/-?\d*\.\d+/g, (number) => String(+(+number).toFixed(2)).replace(/^(-?)0\./, '$1.'))
    .replace(/ ?(-)/g, '$1')

/** Turns a line into the area that its pen covers, because only areas take the colour that a page sets. */
function outline(line, width = 2) {
  const path = pathKit.FromSVGString(line)
  path.stroke({ width, cap: pathKit.StrokeCap.SQUARE, join: pathKit.StrokeJoin.MITER, miter_limit: 6 })
  const area = short(path.toSVGString())
  path.delete()
  return area
}

/** Draws an icon in black, which pages replace by their colour. `name` is an icon of the app or of the icon set. */
export function drawIcon(name) {
  const icon = icons[name] ?? signs[name] ?? name
  if (icon.own) return icon.own
  if (icon.line || icon.fill)
    return `<path fill='#000' d='${(icon.line ? outline(icon.line, icon.pen) : '') + (icon.fill ?? '')}'/>`
  const { body, width = 24 } = set[icon.set ?? icon] ?? {}
  if (!body) throw new Error(`There is no icon "${name}"`)
  // Some icons of the set are wider, so they are moved to the middle.
  const middle = width === 24 ? body : `<g transform="translate(${(24 - width) / 2})">${body}</g>`
  return middle
    .replaceAll('"', "'")
    .replaceAll("'currentColor'", icon.opacity ? `'#000' fill-opacity='${icon.opacity}'` : "'#000'")
}

/** An icon inside a picture. */
export const icon = (name, colour, size, x = 0, y = 0) =>
  `<svg x="${x}" y="${y}" width="${size}" height="${size}" viewBox="0 0 24 24">${drawIcon(name).replaceAll("'#000'", `'${colour}'`)}</svg>`
