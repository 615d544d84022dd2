import { computed, ref, watch } from 'vue'
import { usePermission } from '@/hooks/permission'
import { type LoadState, useRecord } from '@/hooks/record'
import { useSave } from '@/hooks/save'
import { savePrices } from '@/layout-components/goods/save-prices'
import { type EnteredPrice, changedPrices, chosenPrices, otherPriceType } from '@/models/good/price'
import type { FormConfig } from '@/models/good/record'
import type { WholeGood } from '@/models/good/product-param'
import { goodService } from '@/services/good'
import { showToast } from '@/utils/toast'

/**
 * The drawer that changes several prices. It closes only when the server has accepted them, so that nothing entered is
 * lost.
 */
export function usePriceEditor(
  good: () => Pick<WholeGood, 'id' | 'details'>,
  settings: () => { record?: FormConfig; state: LoadState },
) {
  const editing = ref(false)
  const { hasPermission, replaceCode } = usePermission()
  /** The merchant's own price kinds that are in use. Who may not see them can't enter a first price either. */
  const ownPrices = computed(() =>
    settings().state === 'loading'
      ? []
      : chosenPrices(
          good().details.priceList,
          settings().record,
          hasPermission('products_manage_otherprice') ? '0' : replaceCode,
        ),
  )

  /** Price kinds that were renamed. Only the settings of the stock-in form have their keys. */
  const { record: form, reload: loadKinds } = useRecord(goodService.getGoodConfigsInEdit, { lazy: true })
  const priceKinds = computed(() => form.value?.priceList ?? [])
  watch(editing, (open) => open && ownPrices.value.some(({ key }) => !otherPriceType(key)) && loadKinds())

  const { save } = useSave({
    loadingText: '保存中',
    send: (entered: EnteredPrice[]) =>
      savePrices(entered, (prices) => changedPrices(prices, ownPrices.value, priceKinds.value)),
    stays: true,
    done() {
      editing.value = false
      showToast({ type: 'success', message: '保存成功' })
    },
  })

  return {
    editing,
    ownPrices,
    priceKinds,
    save(entered: EnteredPrice[]) {
      if (entered.length) void save(entered)
      else editing.value = false
    },
  }
}
