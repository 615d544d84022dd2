import { renderSVG } from 'uqr'
import { drawBanner } from './banner.ts'
import { drawGoods } from './goods-picture.ts'
import { drawLabel } from './label.ts'
import { drawSheet } from './receipt.ts'

const drawings: Record<string, (name: string, view: number) => string | undefined> = {
  goods: drawGoods,
  banners: drawBanner,
  codes: (text) => renderSVG(text),
  labels: drawLabel,
  sheets: drawSheet,
}

/** Draws the picture for a key of the object store; undefined if it isn't one of the drawn ones. */
export function draw(key: string) {
  const [, folder = '', name = '', view = '0'] = /^(\w+)\/([^/.]+)(?:\/(\d))?\.(?:jpg|png)$/.exec(key) ?? []
  return Object.hasOwn(drawings, folder) ? drawings[folder]!(name, Number(view)) : undefined
}
