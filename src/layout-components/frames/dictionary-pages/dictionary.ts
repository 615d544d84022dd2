import type { DataListRequest } from '@/hooks/paged-list'
import type { Entry } from '@/models/entry'
import type { Merged, RefreshKey } from '@/services/changes'
import { allRows } from '@/utils/request/all-rows'
import { type ApiResponse, notSent } from '@/utils/request/types'
import type { PagePath } from '@/shell'
import { showToast } from '@/utils/toast'

/** What the editor of an entry is opened with. */
export interface EntryQuery {
  id?: string
  /** The entry's row in the list. */
  detail?: Entry
  /** Any number but 1: opened by a page that picks an entry, for a new one. */
  businessType?: number
  type?: number
}

const usual = { name: 'name', status: 'status', words: 'name' }

/** The description of one of the merchant's small dictionaries, from which its pages are made. */
export interface Dictionary {
  /** The name of an entry, such as "商品附件". */
  what: string
  listTitle: string
  placeholder: string
  empty?: string
  /** The text for a search without results, in place of `empty`. */
  nothingFound?: string
  /** The notice over the list, if it has one. Pages with the same key share whether it was closed. */
  tip?: string
  editPage: PagePath
  /** The server's keys for name, status and searched words, where they are not the usual ones. */
  keys?: Partial<typeof usual>
  nameLength: number
  nameHint: string
  /** False: name and account aren't checked. */
  nameChecked?: boolean
  /** The maximum length of an entry's account; without it entries have no account. */
  accountLength?: number
  /** The label of the switch that disables an entry; without it there is no switch. */
  switchLabel?: string
  note: string
  /** The label of the button that saves a new entry. */
  addText?: string
  deleteQuestion: { title: string; message: string; confirmText?: string }
  list: DataListRequest<object>
  /** Loads an entry; without it the entry is looked up in the list. */
  detail?: (data: { id: string }) => Promise<ApiResponse<object>>
  /** Both operations announce the saved entry to the lists and forms that show it. */
  add(entry: object, saved: (answer: unknown) => Entry): Promise<ApiResponse>
  save(entry: Merged<object>, saved: () => Entry): Promise<ApiResponse>
  remove: (data: { id: string }) => Promise<ApiResponse>
  refreshOn: RefreshKey
  /** Pages that pick an entry open the editor, too, and get the new one as its answer. */
  forPickers?: boolean
}

/** The question before an entry is deleted. */
export const deleteQuestion = (title: string, message: string) => ({
  title,
  message,
  confirmText: '确认删除',
})

export const keysOf = ({ keys }: Dictionary) => ({ ...usual, ...keys })
export function toEntry(dictionary: Dictionary, record: object): Entry {
  const { name, status } = keysOf(dictionary)
  const row = record as Record<string, unknown>
  return { id: String(row.id ?? ''), name: String(row[name] ?? ''), status: Number(row[status] ?? 1) }
}

/** Loads the current entry. */
export async function loadEntry(dictionary: Dictionary, id: string): Promise<ApiResponse<object>> {
  if (dictionary.detail) return dictionary.detail({ id })
  const { status: key, words } = keysOf(dictionary)
  for (const status of [1, 2])
    for await (const row of allRows((paging) => dictionary.list({ [words]: '', [key]: status, ...paging })))
      if (toEntry(dictionary, row).id === id) return { code: 200, msg: '', data: row }
  showToast({ message: `该${dictionary.what}已被删除` })
  return notSent
}

/** The id of a new entry, which the server answers by itself or inside a record. */
export const idOfSaved = (answer: unknown) => String((answer as { id?: unknown } | null)?.id ?? answer ?? '')
