import { ref, watch } from 'vue'

/** Asks when the question says something else, and whenever the returned function is called; reasons that come together ask once. */
export function useReloadOnChange<Question extends object>(
  question: () => Question,
  ask: (question: Question) => unknown,
) {
  const again = ref(0)
  watch([() => JSON.stringify(question()), again], () => void ask(question()))
  return () => void again.value++
}
