import type { RecognisedGood } from '@/models/good/record'
import { inOneLine } from '@/models/named'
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

/** Returns a function that recognises values in the item's name, and fills the rows that are still empty. */
export function useRecognition() {
  const { values, fields, loaded } = useStockForm()
  const newest = newestOnly()
  /** The name that was recognised last. Once more, it would undo what the user has corrected since. */
  let recognised: string | undefined

  /** The rows that can be filled: the record that contains the value, its key and the recognised value. */
  function rowsToFill(answer: RecognisedGood) {
    const usual: Record<string, unknown> = values
    const choosable: Record<string, unknown> = values.choosable
    return [
      ...Object.entries(rowsFrom(answer)).map(([key, value]) => ({ target: usual, key, value })),
      ...Object.entries(groupsFrom(answer)).flatMap(([groupKey, value]) => {
        const group = fields.value.list.find((field) => field.groupKey === groupKey)
        return group ? { target: choosable, key: group.id, value } : []
      }),
    ]
  }

  return async function recognise() {
    const isNewest = newest.begin()
    const { name, productType } = values
    if (name === (recognised ?? inOneLine(loaded.value?.name ?? ''))) return
    if (!name.trim() || !rowsToFill({}).some(({ target, key }) => isEmpty(target[key]))) return
    const answer = await goodService.getBrandCategoryInText({ articleContent: name }).catch(console.error)
    if (answer?.code !== 200 || !answer.data || !isNewest()) return
    recognised = name
    for (const { target, key, value } of rowsToFill(answer.data))
      if (isEmpty(target[key]) && !isEmpty(value)) target[key] = value
    // The user may have chosen it meanwhile.
    if (values.productType === productType) values.productType = answer.data.productType || productType
  }
}
