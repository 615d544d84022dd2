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

  /** The rows that an answer can fill, with what it says of each. */
  function rowsToFill(answer: RecognisedGood) {
    const own: Record<string, unknown> = values
    const choosable: Record<string, unknown> = values.choosable
    return [
      ...Object.entries(rowsFrom(answer)).map(([key, found]) => ({ holder: own, key, found })),
      ...Object.entries(groupsFrom(answer)).flatMap(([groupKey, found]) => {
        const group = fields.value.list.find((field) => field.groupKey === groupKey)
        return group ? { holder: choosable, key: group.id, found } : []
      }),
    ]
  }

  return async function recognise() {
    const isNewest = newest.begin()
    if (!values.name.trim() || !rowsToFill({}).some(({ holder, key }) => isEmpty(holder[key]))) return
    const answer = await goodService.getBrandCategoryInText({ articleContent: values.name }).catch(console.error)
    if (answer?.code !== 200 || !answer.data || !isNewest()) return
    for (const { holder, key, found } of rowsToFill(answer.data))
      if (isEmpty(holder[key]) && !isEmpty(found)) holder[key] = found
    values.productType = answer.data.productType || values.productType
  }
}
