/** The colours of leather, enamel, dials and stones. */
export const colours = {
  black: '#2b292a',
  white: '#efeae1',
  cream: '#dfcfb4',
  caramel: '#b27643',
  brown: '#6d4630',
  burgundy: '#6f2433',
  red: '#b0303a',
  pink: '#dba9a8',
  orange: '#cd6a31',
  olive: '#6a6a48',
  green: '#2d5a4a',
  blue: '#2f4a73',
  sky: '#96b0c4',
  grey: '#8f8a86',
} as const
export const metals = { gold: '#d9b36a', steel: '#bfc4c8', rose: '#d8a085' } as const
export type Colour = keyof typeof colours
export type Metal = keyof typeof metals

/** Lighter for a positive amount, darker for a negative one; 1 is white, -1 black. */
export function shade(hex: string, amount: number) {
  const goal = amount > 0 ? 255 : 0
  const parts = [1, 3, 5].map((at) => parseInt(hex.slice(at, at + 2), 16))
  return `#${parts
    .map((part) =>
      Math.round(part + (goal - part) * Math.abs(amount))
        .toString(16)
        .padStart(2, '0'),
    )
    .join('')}`
}

const stops = (...colour: string[]) =>
  colour.map((text, at) => `<stop offset="${at / (colour.length - 1)}" stop-color="${text}"/>`).join('')

/** A gradient that makes a part look like a quilted cushion. */
const pillow =
  '<stop offset="0" stop-color="#000" stop-opacity=".3"/><stop offset=".16" stop-color="#fff" stop-opacity=".13"/><stop offset=".5" stop-color="#fff" stop-opacity=".05"/><stop offset="1" stop-color="#000" stop-opacity=".3"/>'

/** The gradients for all drawings. The light comes from the upper left. */
export const fills = (base: string, metal: string) => `
<linearGradient id="leather" x1="0" y1="0" x2=".3" y2="1">${stops(shade(base, 0.2), base, shade(base, -0.28))}</linearGradient>
<linearGradient id="leatherLight" x1="0" y1="0" x2=".2" y2="1">${stops(shade(base, 0.28), shade(base, 0.1), shade(base, -0.12))}</linearGradient>
<linearGradient id="leatherDark" x1="0" y1="0" x2="0" y2="1">${stops(shade(base, -0.3), shade(base, -0.5))}</linearGradient>
<linearGradient id="metal" x1="0" y1="0" x2="1" y2="1">${stops(shade(metal, 0.55), metal, shade(metal, -0.3), shade(metal, 0.35), metal)}</linearGradient>
<linearGradient id="metalAcross" x1="0" y1="0" x2="1" y2="0">${stops(shade(metal, -0.35), shade(metal, 0.5), metal, shade(metal, 0.3), shade(metal, -0.4))}</linearGradient>
<radialGradient id="dial" cx=".38" cy=".3" r=".85">${stops(shade(base, 0.22), base, shade(base, -0.35))}</radialGradient>
<linearGradient id="across">${pillow}</linearGradient><linearGradient id="down" x2="0" y2="1">${pillow}</linearGradient>
<pattern id="quilt" width="42" height="42" patternUnits="userSpaceOnUse" patternTransform="translate(400 340) rotate(45)"><rect width="42" height="42" fill="url(#across)"/><rect width="42" height="42" fill="url(#down)"/><path d="M0 0H42M0 0V42" stroke="#000" stroke-opacity=".45" stroke-width="2"/></pattern>
<pattern id="print" width="56" height="56" patternUnits="userSpaceOnUse" patternTransform="translate(8 4)"><g fill="none" stroke="${shade(base, 0.42)}" stroke-width="2.6" opacity=".75"><path d="M14 4 24 14 14 24 4 14Z"/><circle cx="42" cy="42" r="9"/><path d="M42 8v12M36 14h12M14 36v12M8 42h12"/></g></pattern>
<filter id="grain" x="0" y="0" width="1" height="1"><feTurbulence type="fractalNoise" baseFrequency=".55" numOctaves="2" seed="4" result="noise"/><feDiffuseLighting in="noise" surfaceScale=".9" diffuseConstant="1.12" lighting-color="#fff" result="light"><feDistantLight azimuth="225" elevation="62"/></feDiffuseLighting><feBlend in="SourceGraphic" in2="light" mode="multiply" result="lit"/><feComposite in="lit" in2="SourceGraphic" operator="in"/></filter>
<filter id="blur4" x="-.3" y="-.3" width="1.6" height="1.6"><feGaussianBlur stdDeviation="4"/></filter>
<filter id="blur18" x="-.5" y="-1.5" width="2" height="4"><feGaussianBlur stdDeviation="18"/></filter>`

const walls = ['#ece8e2', '#e6e7e6', '#efe6e0', '#e4e6e1'] as const

/** A picture of 800 x 800 with the item on a table. `view` is the visible part of it. */
export function studio(drawing: string, colour: Colour, metal: Metal, wall: number, view: string) {
  const ground = walls[wall % walls.length]!
  return `<svg xmlns="http://www.w3.org/2000/svg" width="800" height="800" viewBox="${view}"><defs>${fills(colours[colour], metals[metal])}
<linearGradient id="wall" x1="0" y1="0" x2="0" y2="1">${stops(shade(ground, 0.45), ground, shade(ground, -0.04))}</linearGradient>
<linearGradient id="table" x1="0" y1="0" x2="0" y2="1">${stops(shade(ground, -0.05), shade(ground, 0.3))}</linearGradient>
<radialGradient id="lamp" cx=".3" cy=".22" r=".8"><stop offset="0" stop-color="#fff" stop-opacity=".75"/><stop offset="1" stop-color="#fff" stop-opacity="0"/></radialGradient></defs>
<rect x="-400" y="-400" width="1600" height="960" fill="url(#wall)"/><rect x="-400" y="556" width="1600" height="700" fill="url(#table)"/><rect x="-400" width="1600" height="800" fill="url(#lamp)"/>${drawing}</svg>`
}

/** The shadow of an item on the table. */
export const shadow = (y: number, width: number, x = 400) =>
  `<ellipse cx="${x + 24}" cy="${y}" rx="${width / 2 + 26}" ry="20" fill="#4b4037" opacity=".42" filter="url(#blur18)"/><ellipse cx="${x}" cy="${y - 2}" rx="${width / 2 - 6}" ry="6" fill="#1c1714" opacity=".5" filter="url(#blur4)"/>`

export const leather = (path: string, fill = 'leather', overlay = '') =>
  `<path d="${path}" fill="url(#${fill})" filter="url(#grain)"/>${overlay && `<path d="${path}" fill="url(#${overlay})"/>`}<path d="${path}" fill="none" stroke="#000" stroke-opacity=".22" stroke-width="2"/>`

export const stitches = (path: string) =>
  `<path d="${path}" fill="none" stroke="#fff" stroke-opacity=".38" stroke-width="2.2" stroke-dasharray="8 6" stroke-linecap="round"/>`

/** A strap or handle: a line of leather with a light edge. */
export const strap = (path: string, width: number) =>
  `<path d="${path}" fill="none" stroke="#000" stroke-opacity=".3" stroke-width="${width + 3}" stroke-linecap="round"/><path d="${path}" fill="none" stroke="url(#leather)" stroke-width="${width}" stroke-linecap="round"/><path d="${path}" fill="none" stroke="#fff" stroke-opacity=".22" stroke-width="${width / 4}" stroke-linecap="round"/>`

export const chain = (path: string, width = 13) =>
  `<g fill="none" stroke-linecap="round"><path d="${path}" stroke="#3a2d1c" stroke-opacity=".55" stroke-width="${width / 3}"/><path d="${path}" stroke="#3a2d1c" stroke-opacity=".5" stroke-width="${width + 2}" stroke-dasharray="${width * 0.9} ${width * 1.15}"/><path d="${path}" stroke="url(#metal)" stroke-width="${width}" stroke-dasharray="${width * 0.9} ${width * 1.15}"/><path d="${path}" stroke="#fff" stroke-opacity=".6" stroke-width="${width / 5}" stroke-dasharray="${width * 0.9} ${width * 1.15}"/></g>`

export const plate = (x: number, y: number, width: number, height: number, round: number) =>
  `<rect x="${x - width / 2}" y="${y - height / 2 + 2}" width="${width}" height="${height}" rx="${round}" fill="#000" opacity=".35"/><rect x="${x - width / 2}" y="${y - height / 2}" width="${width}" height="${height}" rx="${round}" fill="url(#metal)" stroke="#000" stroke-opacity=".25"/>`

export const ring = (x: number, y: number, radius: number, thick = 6) =>
  `<circle cx="${x}" cy="${y + 1.5}" r="${radius}" fill="none" stroke="#000" stroke-opacity=".35" stroke-width="${thick + 1}"/><circle cx="${x}" cy="${y}" r="${radius}" fill="none" stroke="url(#metal)" stroke-width="${thick}"/>`
