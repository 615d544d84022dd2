import { type Ref, ref } from 'vue'

/**
 * Makes an action that does nothing while it still runs, as at the second tap of a double tap. Actions with the same `busy`
 * exclude each other. Forms that close after a success use `useSave`.
 */
export const oneAtATime =
  <Args extends unknown[], Result>(action: (...args: Args) => Promise<Result>, busy: Ref<boolean> = ref(false)) =>
  async (...args: Args): Promise<Result | undefined> => {
    if (busy.value) return
    busy.value = true
    try {
      return await action(...args)
    } catch (error) {
      console.error(error)
    } finally {
      busy.value = false
    }
  }
