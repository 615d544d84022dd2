import type { ServerOption } from '@/models/dictionary'
import { isSameId } from '@/models/source-item'

interface Named<Id> {
  id: Id
  name: string
}

export { getDicName as getSourceName } from '@/models/source-item'

/** The id of the group that contains an option. */
export const getSourceParentId = <Id>(tree: readonly (Named<Id> & { children?: readonly Named<Id>[] })[], id: Id) =>
  tree.find(({ children }) => children?.some((child) => isSameId(child.id, id)))?.id

interface OptionNode {
  id: ServerOption['id']
  name: string
  children: OptionNode[]
}

/** Converts the server's option lists to options for pickers. Some have no name. */
export const transferDicToSoure = (list: readonly ServerOption[]): OptionNode[] =>
  list.map(({ id, name, option }) => ({ id, name: name || '', children: transferDicToSoure(option ?? []) }))
