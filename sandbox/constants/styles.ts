import { type OfficialPrice, shownPrice } from '@/models/check-price'
import type { SkuDetail } from '@/models/good/sku'
import { pictureAddresses } from '../pictures/goods-picture.ts'
import type { Colour } from '../pictures/studio.ts'
import { mentioned } from '../utils/filters.ts'
import { brands } from './brands.ts'
import { catalogue } from './catalogue.ts'
import { parentOf } from './dictionaries.ts'

const colourNames: Record<Colour, string> = {
  black: '黑色',
  white: '白色',
  cream: '米白色',
  caramel: '焦糖色',
  brown: '棕色',
  burgundy: '酒红色',
  red: '红色',
  pink: '粉色',
  orange: '橙色',
  olive: '橄榄绿',
  green: '绿色',
  blue: '藏蓝色',
  sky: '天蓝色',
  grey: '灰色',
}
const looks: Record<number, { size: string; spec: string }> = {
  1: { size: '25 x 18 x 9 cm', spec: '小牛皮' },
  4: { size: '40 mm', spec: '精钢' },
  7: { size: '均码', spec: '18K黄金' },
}

/** The countries with their currency, its value in yuan, and how much dearer or cheaper the brands sell there. */
const countries = [
  ['CHN', 'CNY', '¥', 1, 1],
  ['FR', 'EUR', '€', 7.9, 0.86],
  ['JP', 'JPY', 'JP¥', 0.047, 0.83],
  ['ITA', 'EUR', '€', 7.9, 0.87],
  ['SIN', 'SGD', 'S$', 5.4, 0.85],
] as const
const rounded = (amount: number, step: number) => Math.round(amount / step) * step
/** Makes some styles unavailable on the mainland, and some everywhere. */
const officialPrices = (price: number, index: number) =>
  (index % 5 === 4 ? [] : countries.slice(index % 7 === 3 ? 1 : 0)).map(
    ([country, priceTag, sign, worth, level], at): OfficialPrice => ({
      id: at + 1,
      country,
      priceTag,
      countryIcon: `/flags/${country}`,
      originPrice: sign + rounded((price * level) / worth, 10),
      cnPrice: rounded(price * level, 1),
    }),
  )

/** The family of a style: the maker's name for it or, without one, the kind of item. */
const familyOf = (model: string) => /^[A-Z][a-zé-]+( [A-Z][a-z]+)*/.exec(model)?.[0] ?? model.split(' ')[0]!

export interface Style extends Required<SkuDetail> {
  officialPrices: OfficialPrice[]
  /** The number in the official-price service. */
  wgSkuNo: string
  family: string
  /** The price of a used one; 0 if none was sold. */
  worth: number
}

/**
 * A style for each piece of the catalogue, in the same order. Some are known only by their official prices, some have
 * none.
 */
export const styles = catalogue.map(({ name, model, brandId, categoryId, look, price }, index): Style => {
  const category = parentOf(categoryId)!
  const brand = brands.find((one) => one.brandId === brandId)!
  const number = 20100 + index * 7
  const prices = officialPrices(rounded(price * 1.45, 100), index)
  return {
    vnxSkuNo: index % 8 === 7 ? '' : `V${number}`,
    wgSkuNo: `W${number}`,
    skuno: `${brand.nameEn.slice(0, 2).toUpperCase()}${number * 13}`,
    family: familyOf(model),
    worth: index === 33 ? 0 : price,
    productName: name,
    brandID: brandId,
    brandName: `${brand.nameEn}/${brand.nameCn}`,
    categoryID: Number(category.id),
    categoryName: category.name,
    ...looks[Number(category.id)]!,
    color: colourNames[look.split('-')[1] as Colour],
    shoppePrice: String(shownPrice(prices).price || ''),
    status: index % 6 === 5 ? 0 : 1,
    productMarket: `${name}，经典款式，实用耐看。`,
    productNote: '',
    officialPrices: prices,
    productPriceList: prices.map(({ id, country = '', countryIcon, originPrice, cnPrice }) => ({
      id: String(id),
      country,
      countryIcon,
      ...(country === 'CHN'
        ? { price: String(cnPrice), exPrice: '' } // pages put its sign before it
        : { price: String(originPrice), exPrice: String(cnPrice) }),
    })),
    productImageList: pictureAddresses(look).map((imgUrl, view) => ({ imgUrl, type: view && 1 })),
  }
})
export const numberOf = ({ vnxSkuNo, wgSkuNo }: Style) => vnxSkuNo || wgSkuNo
export const pictureOf = ({ productImageList }: Style) => productImageList[0]!.imgUrl
/** What a search by photo compares. */
export const shownBy = (style: Style) => ({ picture: pictureOf(style), category: style.categoryID })
export const styleHas =
  (words = '') =>
  ({ productName, family, skuno }: Style) =>
    mentioned(words, productName, family, skuno)

/** The brands that make items of a category. */
export const brandsOf = (categoryId: number) =>
  brands.filter(({ brandId }) => styles.some((style) => style.brandID === brandId && style.categoryID === categoryId))
