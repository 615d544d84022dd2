import { ref, watch } from 'vue'

/**
 * Calls `load` when the query changes and whenever the returned function is called; several reasons at the same time
 * lead to one call.
 */
export function useReloadOnChange<Question extends object>(
  question: () => Question,
  load: (question: Question) => unknown,
) {
  const again = ref(0)
  watch([() => JSON.stringify(question()), again], () => void load(question()))
  return () => void again.value++
}
