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
  watch([() => JSON.stringify(question()), again], ([, step], [, before]) => {
    const ask = () => void load(question())
    if (step === before)
      ask() // the user himself has changed the query
    else step(ask)
  })
  return () => void (again.value = inSteps())
}
