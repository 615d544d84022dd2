/**
 * Finds the elements of a list by a key. For each element of another list: to look through this one each time takes seconds
 * with some thousands.
 */
export function finder<Item, Key>(list: readonly Item[], keyOf: (item: Item) => Key) {
  const groups = new Map<Key, Item[]>()
  for (const item of list) {
    const key = keyOf(item)
    const group = groups.get(key)
    if (group) group.push(item)
    else groups.set(key, [item])
  }
  return (key: Key): readonly Item[] => groups.get(key) ?? []
}
