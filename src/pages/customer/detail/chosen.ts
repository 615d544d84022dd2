import { reactive } from 'vue'
import { useForm } from '@/hooks/edited'
import { useRefreshEvent } from '@/hooks/refresh-event'
import type { Named } from '@/models/named'
import type { Merged } from '@/services/changes'
import type { ApiResponse } from '@/utils/request/types'

interface Options<Record> {
  /** Reads what the page shows, the chosen ones among it. */
  load: () => Promise<ApiResponse<Record>>
  read: (record: Record) => Named[]
  save: (merged: <Sent>(sent: Sent) => Merged<Sent>, ids: string[]) => Promise<ApiResponse>
}

/** What a page shows of a customer, with a list in it that is chosen right there: his labels, his assistants. */
export function useChosen<Record extends object>({ load, read, save }: Options<Record>) {
  const values = reactive({ chosen: [] as Named[] })
  const { save: send, ...shown } = useForm(values, {
    load,
    read: (record) => ({ chosen: read(record) }),
    edit: (merged) =>
      save(
        merged,
        values.chosen.map(({ id }) => id),
      ),
    stays: true,
  })
  useRefreshEvent('customer-detail', shown.reload)
  return {
    ...shown,
    /** What is chosen takes the place of all: none chosen, none left. */
    choose(chosen: Named[]) {
      values.chosen = chosen
      return send()
    },
  }
}
