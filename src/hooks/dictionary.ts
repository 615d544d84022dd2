import type { DictionaryName } from '@/models/dictionary'
import { isSameId } from '@/models/source-item'
import { useAppStore } from '@/store/app'

/** The option lists that the server keeps, as they are at the moment of the call. */
export function useDictionary() {
  const app = useAppStore()
  const getDicByName = (name: DictionaryName) => app.getDics.find(({ value }) => value === name)?.option ?? []
  return {
    get dictonary() {
      return app.getDics
    },
    getDicByName,
    getDicOptionById: (name: DictionaryName, id: unknown) =>
      getDicByName(name).find((option) => isSameId(option.id, id)) ?? { id: '', name: '' },
  }
}
