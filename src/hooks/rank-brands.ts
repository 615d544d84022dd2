import { checkPriceService } from '@/services/check-price'
import { useRecord } from './record'

/** The brands by which rankings are divided. If they did not come, `renewBrands` asks again: with the next rows. */
export function useRankBrands() {
  const { record: brands, state, reload } = useRecord(checkPriceService.rankBrandList)
  return { brands, renewBrands: () => void (state.value === 'failed' && reload()) }
}
