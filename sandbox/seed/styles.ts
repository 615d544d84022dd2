import type { SkuDetail } from '@/models/good/sku'
import { pictureAddresses } from '../pictures/goods-picture.ts'
import type { Colour } from '../pictures/studio.ts'
import { brands } from './brands.ts'
import { catalogue } from './catalogue.ts'
import { parentOf } from './dictionaries.ts'

const colourNames: Record<Colour, string> = {
  black: '黑色', white: '白色', cream: '米白色', caramel: '焦糖色', brown: '棕色', burgundy: '酒红色', red: '红色',
  pink: '粉色', orange: '橙色', olive: '橄榄绿', green: '绿色', blue: '藏蓝色', sky: '天蓝色', grey: '灰色',
}
const looks: Record<number, { size: string; spec: string }> = {
  1: { size: '25 x 18 x 9 cm', spec: '小牛皮' }, 4: { size: '40 mm', spec: '精钢' }, 7: { size: '均码', spec: '18K黄金' },
}

/** Each brand's own prices differ a little from country to country: the currency, its worth in yuan, and the level. */
const countries = [['CHN', '', 1, 1], ['FRA', '€', 7.9, 0.86], ['JPN', 'JP¥', 0.047, 0.83], ['ITA', '€', 7.9, 0.87]] as const
const inMoney = (amount: number, step: number) => String(Math.round(amount / step) * step)
const officialPrices = (price: number) => countries.map(([country, sign, worth, level], index) => ({
  id: String(index + 1), country, countryIcon: `/flags/${country}`,
  price: sign + inMoney((price * level) / worth, 10), exPrice: country === 'CHN' ? '' : inMoney(price * level, 1),
}))

/** The family is what the maker calls it; where that is no name, the kind of thing. */
const familyOf = (model: string) => /^[A-Z][a-zé-]+( [A-Z][a-z]+)*/.exec(model)?.[0] ?? model.split(' ')[0]!

export interface Style extends Required<SkuDetail> {
  /** The number by which the official-price service knows it. */
  wgSkuNo: string
  family: string
}

/** The style of each piece of the catalogue, in the same order. A few are known only by their official prices, a few have none. */
export const styles = catalogue.map(({ name, model, brandId, categoryId, look, price }, index): Style => {
  const category = parentOf(categoryId)!
  const brand = brands.find((one) => one.brandId === brandId)!
  const number = 20100 + index * 7
  const newPrice = Math.round((price * 1.45) / 100) * 100
  return {
    vnxSkuNo: index % 8 === 7 ? '' : `V${number}`, wgSkuNo: `W${number}`,
    skuno: `${brand.nameEn.slice(0, 2).toUpperCase()}${number * 13}`, family: familyOf(model),
    productName: name, brandID: brandId, brandName: `${brand.nameEn}/${brand.nameCn}`, categoryID: Number(category.id), categoryName: category.name,
    ...looks[Number(category.id)]!, color: colourNames[look.split('-')[1] as Colour], shoppePrice: String(newPrice), status: index % 6 === 5 ? 0 : 1,
    productMarket: `${name}，经典款式，实用耐看。`, productNote: '',
    productPriceList: index % 5 === 4 ? [] : officialPrices(newPrice),
    productImageList: pictureAddresses(look).map((imgUrl, view) => ({ imgUrl, type: view && 1 })),
  }
})
export const numberOf = ({ vnxSkuNo, wgSkuNo }: Style) => vnxSkuNo || wgSkuNo
