import { onBeforeUnmount } from 'vue'

const PAUSE = 1000

/** Runs once the user has stopped typing. */
export function useAfterTyping(run: () => unknown, pause = PAUSE) {
  let timer: ReturnType<typeof setTimeout>
  onBeforeUnmount(() => clearTimeout(timer))
  return () => {
    clearTimeout(timer)
    timer = setTimeout(run, pause)
  }
}
