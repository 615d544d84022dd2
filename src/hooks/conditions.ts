import { computed } from 'vue'
import { useDictionary } from './dictionary'

/** The conditions that goods can be in. "A-轻微使用痕迹": the grade and what it means. */
export function useConditions() {
  const { getDicByName } = useDictionary()
  return computed(() =>
    getDicByName('ProductNewOrOld').map(({ id, name }) => {
      const [grade = '', label] = name.split('-')
      return { id, name: grade, label }
    }),
  )
}
