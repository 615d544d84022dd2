import { bags } from './bags.ts'
import { gifts } from './gifts.ts'
import { jewellery } from './jewellery.ts'
import { colours, metals, studio, type Colour, type Metal } from './studio.ts'
import { watches } from './watches.ts'

/**
 * The drawings by kind. The views are the part of the drawing for each picture of an item: all of it, details, and from
 * afar.
 */
const groups = [
  { drawings: bags as Drawings, views: ['80 62 640 640', '260 330 300 300', '160 320 330 330', '0 0 800 800'] },
  { drawings: watches as Drawings, views: ['110 100 580 580', '270 260 260 260', '380 250 240 240', '0 0 800 800'] },
  {
    drawings: jewellery as Drawings,
    views: ['100 150 600 600', '220 260 360 360', '280 380 260 260', '-20 0 840 840'],
  },
  { drawings: gifts as Drawings, views: ['100 120 600 600'] },
]
type Drawings = Record<string, () => string>
export type Shape = keyof typeof bags | keyof typeof watches | keyof typeof jewellery | keyof typeof gifts

/** The shape, colour and metal of an item, such as "flap-black-gold". */
export type Look = `${Shape}-${Colour}-${Metal}`
/** The addresses of an item's pictures. */
export const pictureAddresses = (look: Look) => groups[0]!.views.map((_, view) => `/storage/goods/${look}/${view}.jpg`)

/** Draws a picture of an item; undefined if there is no such look. */
export function drawGoods(look: string, view = 0): string | undefined {
  const [shape = '', colour = '', metal = ''] = look.split('-')
  const group = groups.find(({ drawings }) => Object.hasOwn(drawings, shape))
  if (!group?.views[view] || !Object.hasOwn(colours, colour) || !Object.hasOwn(metals, metal)) return undefined
  const wall = [...look].reduce((sum, letter) => sum + letter.charCodeAt(0), 0)
  return studio(group.drawings[shape]!(), colour as Colour, metal as Metal, wall, group.views[view])
}
