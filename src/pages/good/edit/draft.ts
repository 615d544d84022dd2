import { watch } from 'vue'
import { unfinishedGoodKey } from '@/configs/storage-keys'
import { storage } from '@/device/storage'
import { useAfterTyping } from '@/hooks/after-typing'
import { useDictionary } from '@/hooks/dictionary'
import { goodService } from '@/services/good'
import { useAppStore } from '@/store/app'
import { quietly } from '@/utils/request/request'
import { session } from '@/utils/request/session'
import type { StockForm } from './form'
import { draftOf, hasContent } from './values'

/** What the phone has stored of a new item. It may go on with a draft of the server, which it then replaces. */
interface Unfinished {
  draft: string
  replaces?: string
}
/** Drafts that aren't offered any more, though the server may still have them for a while. */
const dropped = new Set<string>()

/**
 * The draft of a new item. The phone stores it while the user types, because the system may end the app while the
 * camera is open. When the form is opened the next time, this copy is saved as a draft on the server, which keeps one
 * for each kind of stock-in: a draft that the user has saved himself isn't replaced, unless he was going on with it.
 */
export function useDraft({ values, stockInType, editing, copying, loaded }: StockForm) {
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
    dropped.delete(draft)
    return goodService.saveGoodDraft({ draft, status: stockInType.value })
  }

  /** The server's draft, which is empty if the user wants it no more. */
  async function load() {
    const answer = await goodService.getGoodDraft({ status: stockInType.value })
    return answer.data && dropped.has(answer.data) ? { ...answer, data: '' } : answer
  }
  async function saveUnlessTaken({ draft, replaces }: Unfinished) {
    const { code, data } = await load()
    if (code === 200 && (!data || data === replaces) && !dropped.has(draft)) await save(draft)
  }

  const storageKey = () => unfinishedGoodKey(session.ids().userId, stockInType.value)
  /** Ends once the server has the copy. */
  let saving: Promise<void> | undefined
  async function takeUnfinished() {
    const stored = await storage.getStorage<Unfinished>(storageKey())
    if (stored) saving = saveUnlessTaken(stored).catch(console.error)
    return stored?.draft
  }
  const unfinished = editing ? undefined : takeUnfinished().catch(console.error)

  const keep = useAfterTyping(() => {
    const draft = read()
    if (!draft) return
    const unfinished: Unfinished = { draft, replaces: kept.taken }
    storage.setStorage(storageKey(), unfinished).catch(console.error)
  }, 300)
  const isFilled = () => !editing && (!copying || !!loaded.value)
  const stop = watch([isFilled, values], ([isFilled], [wasFilled]) => isFilled && wasFilled && keep())

  const kept = {
    /** The copy that the phone had when the form was opened. */
    unfinished,
    /** The draft with which the user goes on, so that it may be replaced. */
    taken: undefined as string | undefined,
    read,
    save,
    load,
    /**
     * Deletes the draft that was offered, while the user goes on. The server, which may have that of another item, keeps an
     * empty one.
     */
    async drop(offered: string) {
      dropped.add(offered)
      await Promise.all([storage.removeStorage(storageKey()), saving])
      const { data } = await quietly(() => goodService.getGoodDraft({ status: stockInType.value }))
      if (data === offered) await quietly(() => save(''))
    },
    /** Deletes the phone's copy, because the item is in stock or the user has decided about the draft. */
    forget() {
      stop()
      keep.cancel()
      storage.removeStorage(storageKey()).catch(console.error)
    },
  }
  return kept
}
export type Draft = ReturnType<typeof useDraft>
