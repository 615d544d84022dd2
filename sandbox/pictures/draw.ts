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

/** The picture that lies under a key of the object store, if it is one that can be drawn. */
export function draw(key: string) {
  const [, folder = '', name = '', view = '0'] = /^(\w+)\/([^/.]+)(?:\/(\d))?\.(?:jpg|png)$/.exec(key) ?? []
  return Object.hasOwn(drawings, folder) ? drawings[folder]!(name, Number(view)) : undefined
}
