import { appConfig } from '@/configs'
import { allRows } from '@/hooks/all-rows'
import type { DataListRequest } from '@/hooks/paged-list'
import type { Merged, Once } from '@/services/changes'
import type { RefreshKey, SavedEntry } from '@/utils/refresh-event'
import { type ApiResponse, notSent } from '@/utils/request/types'
import type { PagePath } from '@/shell'
import { showToast } from '@/utils/toast'

/** An entry as the pages show it; status 1 is enabled, 2 stopped. */
export interface Entry {
  id: string
  name: string
  status: number
}

/** What the page of an entry is opened with. */
export interface EntryQuery {
  id?: string
  /** The entry as its list has it. */
  detail?: Entry
  /** Any but 1: a page that chooses an entry wants a new one. */
  businessType?: number
  type?: number
}

const usual = { name: 'name', status: 'status', words: 'name' }

/** One of the merchant's small dictionaries, with everything in which its pages differ. */
export interface Dictionary {
  /** What an entry is called: "商品附件". */
  what: string
  listTitle: string
  placeholder: string
  empty?: string
  /** In place of `empty` while words are searched. */
  nothingFound?: string
  /** The notice of the list; pages with the same key share its dismissal. Without a key there is none. */
  tip?: string
  editPage: PagePath
  /** How the server calls name, status and the searched words, where that isn't the usual. */
  keys?: Partial<typeof usual>
  nameLength: number
  nameHint: string
  /** False where name and account may be anything. */
  nameChecked?: boolean
  /** How long the account may be that an entry is paid on; without it there is none. */
  accountLength?: number
  /** Without it entries are never stopped. */
  switchLabel?: string
  note: string
  /** The button that saves a new entry. */
  addText?: string
  deleteQuestion: { title: string; message: string; confirmText?: string; confirmColor?: string }
  list: DataListRequest<object>
  /** Without it the entry is looked for in the list. */
  detail?: (data: { id: string }) => Promise<ApiResponse<object>>
  /** Both tell the lists and forms that show entries what was saved. */
  add(entry: Once<object>, saved: (answer: unknown) => SavedEntry): Promise<ApiResponse>
  save(entry: Merged<object>, saved: () => SavedEntry): Promise<ApiResponse>
  remove: (data: { id: string }) => Promise<ApiResponse>
  refreshOn: RefreshKey
  /** The pages that choose an entry hear of a new one by this name. */
  addEvent?: string
}

/** Asks before an entry is deleted for good. */
export const deleteQuestion = (title: string, message: string) => ({
  title,
  message,
  confirmText: '确认删除',
  confirmColor: appConfig.warningColor,
})

export const keysOf = ({ keys }: Dictionary) => ({ ...usual, ...keys })
export function toEntry(dictionary: Dictionary, record: object): Entry {
  const { name, status } = keysOf(dictionary)
  const row = record as Record<string, unknown>
  return { id: String(row.id ?? ''), name: String(row[name] ?? ''), status: Number(row[status] ?? 1) }
}

/** Reads an entry as it is now. */
export async function loadEntry(dictionary: Dictionary, id: string): Promise<ApiResponse<object>> {
  if (dictionary.detail) return dictionary.detail({ id })
  const { status: key, words } = keysOf(dictionary)
  for (const status of [1, 2])
    for await (const row of allRows((paging) => dictionary.list({ [words]: '', [key]: status, ...paging })))
      if (toEntry(dictionary, row).id === id) return { code: 200, msg: '', data: row }
  showToast({ message: `该${dictionary.what}已被删除` })
  return notSent
}

/** The id of a new entry, which is answered alone or within a record. */
export const idOfSaved = (answer: unknown) => String((answer as { id?: unknown } | null)?.id ?? answer ?? '')
