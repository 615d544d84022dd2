import { shallowReactive } from 'vue'
import type { SourceItem } from '@/models/source-item'
import type { FilterSection } from './filter-table'

/** The options of sections; those of the server are asked for at once and come when they come. */
export function useSectionOptions(sections: readonly FilterSection[]) {
  const loaded = shallowReactive<Record<string, SourceItem[]>>({})
  for (const { name, load } of sections) load?.().then((options) => (loaded[name] = options), console.error)
  return ({ name, options = [] }: FilterSection) => [
    ...(loaded[name] ?? []),
    ...(typeof options === 'function' ? options() : options),
  ]
}
