import { onBeforeUnmount } from 'vue'

const PAUSE = 1000

/** Calls `run` once the user has stopped typing; `cancel` is for callers that run it earlier. */
export function useAfterTyping(run: () => unknown, pause = PAUSE) {
  let timer: ReturnType<typeof setTimeout>
  const cancel = () => clearTimeout(timer)
  onBeforeUnmount(cancel)
  const later = () => {
    cancel()
    timer = setTimeout(run, pause)
  }
  return Object.assign(later, { cancel })
}
