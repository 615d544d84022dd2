import type { Ref } from 'vue'
import { useDictionary } from '@/hooks/dictionary'
import { useSave } from '@/hooks/save'
import { goodService } from '@/services/good'
import { closePage, usePage } from '@/shell'
import { useAppStore } from '@/store/app'
import { confirm } from '@/utils/dialogs'
import type { StockForm } from './form'
import { draftOf, hasContent } from './values'

/** A new item that is not finished can be kept as a draft. */
export function useLeaveGuard({ values, pictures, kind, editing }: StockForm, lock: Ref<boolean>) {
  const page = usePage()
  const close = () => closePage(page)
  const { getDicByName } = useDictionary()
  const option = (name: 'ProductNewOrOld' | 'ProductSource', id: unknown) =>
    getDicByName(name).find((entry) => entry.id === id)

  let draft: ReturnType<typeof draftOf>
  const { save } = useSave(
    {
      send: () => goodService.saveGoodDraft({ draft: JSON.stringify(draft), status: kind.value }),
      successText: '保存成功',
    },
    lock,
  )

  return async function leave() {
    if (lock.value) return
    if (editing || !pictures.value) return close()
    if (!pictures.value.areReady()) return
    const categories = useAppStore().getCategory.flatMap(({ children }) => children)
    draft = draftOf(values, {
      productCategory: categories.find(({ id }) => id === values.productCategoryId),
      productNewOrOld: option('ProductNewOrOld', values.productNewOrOld),
      productSource: option('ProductSource', values.productSource) ?? '',
    })
    if (!hasContent(draft)) return close()
    const answer = await confirm({ title: '提示', message: '是否保存为草稿？', tellDismissal: true })
    if (answer === 'confirm') await save()
    else if (answer === 'cancel') await close()
  }
}
