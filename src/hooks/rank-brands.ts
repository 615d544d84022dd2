import { checkPriceService } from '@/services/check-price'
import { useRecord } from './record'

/** The brands for filtering rankings. If they couldn't be loaded, `renewBrands` tries again with the next rows. */
export function useRankBrands() {
  const { record: brands, state, reload } = useRecord(checkPriceService.rankBrandList)
  return { brands, renewBrands: () => void (state.value === 'failed' && reload()) }
}
