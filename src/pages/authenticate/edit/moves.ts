/*
 * Puts items into the warehouse that fits their result, or into the one for running appraisals,
 * using settings that are loaded once the form opens.
 */
import { useRecord } from '@/hooks/record'
import { type AppraisalForm, type AppraisalFormItem, AppraisalStatus, warehouseFor } from '@/models/authenticate'
import { authenticateService } from '@/services/authenticate'

/** The warehouses that the settings name for appraised goods. Without them each is chosen by hand. */
export function useMoves(values: AppraisalForm) {
  const { record, state, reload } = useRecord(
    async () => {
      // A failure is logged and counts as empty settings, so it doesn't block the form.
      const answer = await authenticateService.getTransferSetting().catch(console.error)
      return { code: 200, msg: '', data: answer?.data ?? {} }
    },
    { initial: {}, loaded: () => setWarehouses(values.items.filter(({ warehouse }) => !warehouse)) },
  )
  const warehouseOf = (result?: number) =>
    values.status === AppraisalStatus.RUNNING ? record.value!.appraising : warehouseFor(record.value!, result)
  // Overwrites choices made by hand, which is why loading passes only items without a warehouse.
  function setWarehouses(items = values.items) {
    for (const item of items) item.warehouse = values.transfers ? warehouseOf(item.appraisalStatus) : undefined
  }
  return {
    setWarehouses,
    setResult(item: AppraisalFormItem, result: number) {
      // Tapping the same result again leaves a warehouse chosen by hand.
      if (item.appraisalStatus === result) return
      item.appraisalStatus = result
      setWarehouses([item])
    },
    state,
    reload,
  }
}
