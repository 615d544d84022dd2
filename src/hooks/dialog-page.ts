import { onMounted, ref } from 'vue'
import { useAnswerPage } from '@/shell'

/** A page that shows one dialog over the page below: its dialog moves in with it and out with it. */
export function useDialogPage<Answer>(eventName?: string) {
  const { answer, leave } = useAnswerPage<Answer>(eventName)
  const visible = ref(false)
  onMounted(() => (visible.value = true))

  return {
    visible,
    /** Closes with an answer, together with pages below it where `count` says so. */
    close(value: Answer, count = 1) {
      visible.value = false
      return answer(value, { count })
    },
    /** Answers and stays open. */
    tell: (value: Answer) => answer(value, { stay: true }),
    leave() {
      visible.value = false
      return leave()
    },
  }
}
