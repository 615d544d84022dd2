import { watch } from 'vue'
import { unfinishedGoodKey } from '@/configs/storage-keys'
import { storage } from '@/device/storage'
import { useAfterTyping } from '@/hooks/after-typing'
import { useDictionary } from '@/hooks/dictionary'
import { goodService } from '@/services/good'
import { useAppStore } from '@/store/app'
import { session } from '@/utils/request/session'
import type { StockForm } from './form'
import { draftOf, hasContent } from './values'

/**
 * A new item that is not finished. The phone keeps it while the user works, since it may end the app behind the camera;
 * what is left of that becomes the server's draft when the next form opens.
 */
export function useDraft({ values, kind, editing, copying, loaded }: StockForm) {
  const { getDicByName } = useDictionary()
  const option = (name: 'ProductNewOrOld' | 'ProductSource', id: unknown) =>
    getDicByName(name).find((entry) => entry.id === id)

  /** Nothing where the user would miss nothing. */
  function read() {
    const categories = useAppStore().getCategory.flatMap(({ children }) => children)
    const draft = draftOf(values, {
      productCategory: categories.find(({ id }) => id === values.productCategoryId),
      productNewOrOld: option('ProductNewOrOld', values.productNewOrOld),
      productSource: option('ProductSource', values.productSource) ?? '',
    })
    return hasContent(draft) ? JSON.stringify(draft) : undefined
  }
  const save = (draft: string) => goodService.saveGoodDraft({ draft, status: kind.value })

  const place = () => unfinishedGoodKey(session.ids().userId, kind.value)
  async function takeUnfinished() {
    const draft = await storage.getStorage<string>(place())
    if (draft) save(draft).catch(console.error)
    return draft
  }
  const unfinished = editing ? undefined : takeUnfinished().catch(console.error)

  const keep = useAfterTyping(() => {
    const draft = read()
    if (draft) storage.setStorage(place(), draft).catch(console.error)
  }, 300)
  const isFilled = () => !editing && (!copying || !!loaded.value)
  const stop = watch([isFilled, values], ([isFilled], [wasFilled]) => isFilled && wasFilled && keep())

  return {
    /** What the phone had kept when the form was opened. */
    unfinished,
    read,
    save,
    /** The item is in stock, or the user has decided about it. */
    forget() {
      stop()
      keep.cancel()
      storage.removeStorage(place()).catch(console.error)
    },
  }
}
export type Draft = ReturnType<typeof useDraft>
