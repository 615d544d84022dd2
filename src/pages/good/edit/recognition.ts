import type { RecognisedGood } from '@/models/good/record'
import { goodService } from '@/services/good'
import { newestOnly } from '@/utils/newest'
import { useStockForm } from './form'

const rowsFrom = ({ brand, category, quality, size, material }: RecognisedGood) => ({
  brandId: brand,
  productCategoryId: category?.id,
  productNewOrOld: quality?.id,
  size,
  material,
})
const groupsFrom = ({ engraving, targetUserType, year }: RecognisedGood) => ({
  Engraving: engraving,
  TargetUserType: targetUserType,
  Year: year,
})
const isEmpty = (value: unknown) => !value || (Array.isArray(value) && !value.length)

/** Fills what is still empty with what the item's name says. */
export function useRecognition() {
  const { values, fields } = useStockForm()
  const newest = newestOnly()

  /** The places that an answer can fill. */
  const placesFor = (answer: RecognisedGood) => [
    ...Object.entries(rowsFrom(answer)).map(([key, found]) => ({
      holder: values as Record<string, unknown>,
      key,
      found,
    })),
    ...Object.entries(groupsFrom(answer)).flatMap(([groupKey, found]) => {
      const group = fields.value.list.find((one) => one.groupKey === groupKey)
      return group ? { holder: values.choosable as Record<string, unknown>, key: group.id, found } : []
    }),
  ]

  return async function recognise() {
    const counts = newest.ask()
    if (!values.name.trim() || !placesFor({}).some(({ holder, key }) => isEmpty(holder[key]))) return
    const answer = await goodService.getBrandCategoryInText({ articleContent: values.name }).catch(console.error)
    if (answer?.code !== 200 || !answer.data || !counts()) return
    for (const { holder, key, found } of placesFor(answer.data))
      if (isEmpty(holder[key]) && !isEmpty(found)) holder[key] = found
    values.productType = answer.data.productType || values.productType
  }
}
