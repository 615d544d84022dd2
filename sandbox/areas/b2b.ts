import type { OpenOperations, Operations } from '../operations.ts'
import { brands } from '../seed/brands.ts'
import { categories, dictionaries } from '../seed/dictionaries.ts'

const options = (name: string) => dictionaries.find(({ value }) => value === name)!.option
const brandOptions = brands.map(({ brandId, nameEn }) => ({ id: brandId, name: nameEn }))

export const operations: Operations = {
  '/api/MiniProgramSetting/GetB2BSetting': (_: object, { merchant }) => ({ ...merchant.b2b, list: [] }),
}

/** The marketplace's dictionary service: it has a token of its own and knows no users. */
export const open: OpenOperations = {
  '/dictionary/api/Product/getDictionaryList': () => ({
    attachments: options('Accessory'), category: categories.map(({ id, name }) => ({ id, name })),
    models: [], useBrands: brandOptions, imgBrands: brandOptions.slice(0, 8),
    conditionType: options('OldProductNewOrOld'), source: options('ProductSource'),
  }),
}
