import type { PermissionCode } from './rights'

/** An option of a picker, a tab or a filter. */
export interface SourceItem<Id = unknown> {
  id: Id
  name: string
  /** The options that this one leads to. */
  children?: SourceItem<Id>[]
  /** A second line of text. */
  label?: string
  /** The right or rights for the option, or a function that decides. */
  permission?: PermissionCode | PermissionCode[] | (() => boolean)
}

type Brackets = readonly [string, string]
/** A name with a note in brackets, such as a number: 门店仓(3件). What is missing is left out. */
export const withNote = (name = '', note: string | number = '', [before, after]: Brackets = ['(', ')']) =>
  note === '' ? name : name + before + note + after

/** An item as messages name it: 60100001「Kelly」. Not all have a name. */
export const goodInText = ({ showCode, name }: { showCode?: string; name?: string }) =>
  withNote(showCode, name, ['「', '」'])

/** A customer as other records name him. His code has another key in some of them. */
export interface Coded {
  name?: string
  codeName?: string
  shopCode?: string
  showCode?: string
}
export const codeOf = ({ codeName, shopCode, showCode }: Coded) => codeName || shopCode || showCode
/** A customer's name with the code that tells people of the same name apart: 张三(0001). */
export const nameWithCode = (customer: Coded, brackets?: Brackets) =>
  withNote(customer.name, codeOf(customer), brackets)

/** The names of several, in one line. */
export const namesOf = (records?: readonly { name?: string }[] | null) =>
  records?.flatMap(({ name }) => name || []).join(',') ?? ''

/** Compares ids, which the server sometimes sends as numbers and sometimes as texts. */
export const isSameId = (one: unknown, other: unknown) => String(one) === String(other)
export const hasId = (ids: readonly unknown[], id: unknown) => ids.some((one) => isSameId(one, id))

/** The text of a code, empty when no option has it. */
export const getDicName = (options: readonly SourceItem[], id: unknown) =>
  options.find((option) => option.id === id)?.name ?? ''

/** A value as a list: empty for undefined, and a list as it is. */
export const toList = (value: unknown): unknown[] =>
  Array.isArray(value) ? [...value] : value === undefined || value === null || value === '' ? [] : [value]

/** The chosen groups' options that are in a list of ids. */
export const childrenOf = (
  groups: readonly SourceItem[],
  chosen: readonly unknown[] = [],
  children: readonly unknown[] = [],
) =>
  chosen.flatMap((id) => {
    const childIds =
      groups.find((group) => String(group.id) === String(id))?.children?.map((child) => String(child.id)) ?? []
    return children.map(String).filter((child) => childIds.includes(child))
  })
