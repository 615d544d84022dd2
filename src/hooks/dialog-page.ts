import { onMounted, ref } from 'vue'
import { closePage, usePage } from '@/shell'

type Emit<Answer> = (event: 'answer', answer: Answer, closes?: number) => void

/** A page with one dialog over the page below. Page and dialog open and close together. */
export function useDialogPage<Answer = never>(emit?: Emit<Answer>) {
  const page = usePage()
  const visible = ref(false)
  onMounted(() => (visible.value = true))

  return {
    visible,
    /** Closes with an answer; `closes` also closes pages below. */
    close(answer: Answer, closes = 1) {
      visible.value = false
      emit?.('answer', answer, closes)
    },
    /** Answers and stays open. */
    answer: (answer: Answer) => emit?.('answer', answer, 0),
    leave() {
      visible.value = false
      return closePage(page)
    },
  }
}
