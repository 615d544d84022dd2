import { reactive } from 'vue'
import { useForm } from '@/hooks/edited'
import { useRefreshWhenShown } from '@/hooks/refresh-when-shown'
import type { Named } from '@/models/named'
import type { Merged } from '@/services/changes'
import type { ApiResponse } from '@/utils/request/types'

interface Options<Record> {
  /** Loads the record that the page shows, which contains the chosen entries. */
  load: () => Promise<ApiResponse<Record>>
  read: (record: Record) => Named[]
  save: (merged: <Sent>(sent: Sent) => Merged<Sent>, ids: string[]) => Promise<ApiResponse>
}

/** A customer's record with a list that is changed right on the page: his labels or his assistants. */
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
  useRefreshWhenShown('customerPage', shown.reload, { below: true, back: shown.reload }) // like the page's head
  return {
    ...shown,
    /** Saves the chosen entries in place of the former ones. */
    choose(chosen: Named[]) {
      values.chosen = chosen
      return send()
    },
  }
}
