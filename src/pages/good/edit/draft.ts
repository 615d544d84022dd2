import { watch } from 'vue'
import { StorageTypes, unfinishedGoodKey } from '@/configs/storage-keys'
import { storage } from '@/device/storage'
import { heldNames, ownTab } from '@/device/tabs'
import { useAfterTyping } from '@/hooks/after-typing'
import { useDictionary } from '@/hooks/dictionary'
import { goodService } from '@/services/good'
import { useAppStore } from '@/store/app'
import { quietly } from '@/utils/request/request'
import { session } from '@/utils/request/session'
import type { StockForm } from './form'
import { draftOf, hasContent } from './values'

/** What the phone has stored of a new item. */
interface Unfinished {
  /** The tab that has its form. */
  tab: string
  draft: string
  /** The drafts with which it went on. The server may still have one of them. */
  former: string[]
}
/** An older build of the app may have stored something else. */
const readable = (stored: unknown): Unfinished[] =>
  (Array.isArray(stored) ? stored : []).flatMap((one: Partial<Unfinished> | null) =>
    typeof one?.draft === 'string' ? { tab: '', former: [], ...one, draft: one.draft } : [],
  )

/**
 * Drafts whose items are in stock. They aren't offered any more, though the server may still have them: on a bad line it
 * can't be told, and the app may start anew before.
 */
const changeDropped = (change: (dropped: string[]) => string[]) =>
  storage
    .updateStorage<string[]>(StorageTypes.VNX_DROPPED_DRAFTS, (dropped = []) => change(dropped).slice(-10))
    .catch(console.error)
const isDropped = async (draft: string) =>
  !!(await storage.getStorage<string[]>(StorageTypes.VNX_DROPPED_DRAFTS).catch(console.error))?.includes(draft)

/**
 * The draft of a new item. The phone stores it while the user types, because the system may end the app while the
 * camera is open. When the form is opened the next time, this copy is saved as a draft on the server, which keeps one
 * for each kind of stock-in: a draft that the user has saved himself isn't replaced, unless this one went on with it. A
 * form that is `filled` from elsewhere offers no draft, and leaves the copies of others alone.
 */
export function useDraft({ values, stockInType, editing, copying, loaded }: StockForm, filled: boolean) {
  const { getDicByName } = useDictionary()
  const option = (name: 'ProductNewOrOld' | 'ProductSource', id: unknown) =>
    getDicByName(name).find((entry) => entry.id === id)

  /** The draft as JSON; undefined if the user has entered nothing of his own. */
  function read() {
    const categories = useAppStore().getCategory.flatMap(({ children }) => children)
    const draft = draftOf(values, {
      productCategory: categories.find(({ id }) => id === values.productCategoryId),
      productNewOrOld: option('ProductNewOrOld', values.productNewOrOld),
      productSource: option('ProductSource', values.productSource) ?? '',
    })
    return hasContent(draft) ? JSON.stringify(draft) : undefined
  }
  function save(draft: string) {
    void changeDropped((dropped) => dropped.filter((one) => one !== draft))
    return goodService.saveGoodDraft({ draft, status: stockInType.value })
  }

  /** The server's draft, which is empty if the user wants it no more. */
  async function load() {
    const answer = await goodService.getGoodDraft({ status: stockInType.value })
    return answer.data && (await isDropped(answer.data)) ? { ...answer, data: '' } : answer
  }
  async function saveUnlessTaken({ draft, former }: Unfinished) {
    const { code, data } = await load()
    if (code === 200 && (!data || former.includes(data)) && !(await isDropped(draft))) await save(draft)
  }

  const storageKey = () => unfinishedGoodKey(session.ids().userId, stockInType.value)
  const changeCopy = (copy: Unfinished[] = []) =>
    storage.updateStorage<unknown>(storageKey(), (stored) => [
      ...readable(stored).filter(({ tab }) => tab !== ownTab),
      ...copy,
    ])
  /** Ends once the server has the copy. */
  let saving: Promise<void> | undefined
  /** Takes over what a closed tab has left: a browser that starts anew may open several at once. */
  async function takeUnfinished() {
    if (!readable(await storage.getStorage(storageKey())).length) return
    const open = await heldNames()
    let left: Unfinished | undefined
    const take = (stored: unknown) => {
      const list = readable(stored)
      left = list.findLast(({ tab }) => !open.includes(tab))
      return list.map((copy) => (copy === left ? { ...copy, tab: ownTab } : copy))
    }
    await storage.updateStorage<unknown>(storageKey(), take).catch(console.error)
    if (left) saving = saveUnlessTaken(left).catch(console.error)
    return left
  }
  const unfinished = editing || copying || filled ? undefined : takeUnfinished().catch(console.error)

  function store() {
    const draft = read()
    if (draft) changeCopy([{ tab: ownTab, draft, former: kept.taken }]).catch(console.error)
  }
  const keep = useAfterTyping(store, 300)
  const isFilled = () => !editing && (!copying || !!loaded.value)
  const stop = watch([isFilled, values], ([isFilled], [wasFilled]) => isFilled && wasFilled && keep())

  const kept = {
    /** The copy that the phone had when the form was opened. */
    unfinished,
    /** The draft with which the user goes on, and its former versions, so that they may be replaced. */
    taken: [] as string[],
    read,
    /** Stores the phone's copy without waiting for the end of typing, before the item is sent. */
    store,
    save,
    load,
    /**
     * Deletes all versions of a draft, while the user goes on. The server, which may have that of another item, keeps an empty
     * one.
     */
    async drop(versions: string[]) {
      await Promise.all([changeDropped((dropped) => [...dropped, ...versions]), saving])
      const { data } = await quietly(() => goodService.getGoodDraft({ status: stockInType.value }))
      if (data && versions.includes(data)) await quietly(() => save(''))
    },
    /** Deletes the phone's copy, because the item is in stock or the user has decided about the draft. */
    async forget() {
      stop()
      keep.cancel()
      await changeCopy().catch(console.error)
    },
  }
  return kept
}
export type Draft = ReturnType<typeof useDraft>
