import { shallowReactive } from 'vue'
import type { SourceItem } from '@/models/source-item'
import type { Section } from './filter-table'

/** The options of all sections. Those from the server load at once and are added when they arrive. */
export function useSectionOptions(sections: readonly Section[]) {
  const loaded = shallowReactive<Record<string, SourceItem[]>>({})
  for (const { name, load } of sections) load?.().then((options) => (loaded[name] = options), console.error)
  return ({ name, options = [] }: Section) => [
    ...(loaded[name] ?? []),
    ...(typeof options === 'function' ? options() : options),
  ]
}
