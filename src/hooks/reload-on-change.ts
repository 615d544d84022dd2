import { ref, watch } from 'vue'
import { inSteps } from '@/utils/request/request'

/**
 * Calls `load` when the query changes and whenever the returned function is called; several reasons at the same time
 * lead to one call.
 */
export function useReloadOnChange<Question extends object>(
  question: () => Question,
  load: (question: Question) => unknown,
) {
  const again = ref(inSteps())
  watch([() => JSON.stringify(question()), again], ([asked, step], [before]) => {
    const ask = () => void load(question())
    if (asked === before) step(ask)
    else ask() // the user himself has changed it
  })
  return () => void (again.value = inSteps())
}
