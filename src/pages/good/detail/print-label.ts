import type { Ref } from 'vue'
import { useSave } from '@/hooks/save'
import type { LabelTemplate } from '@/models/print'
import type { WholeGood } from '@/models/good/product-param'
import { printService } from '@/services/print'
import { pickTemplate, print } from '@/utils/print'
import { hideToast, showToast } from '@/utils/toast'

/** Prints the item's label, as one of the templates for its category draws it. */
export function useLabelPrint(good: () => WholeGood, busy: Ref<boolean>) {
  let templates: LabelTemplate[] = []
  let template: LabelTemplate | undefined

  async function choose() {
    if (!templates.length) {
      showToast({ type: 'loading', message: '加载中' })
      const { code, data } = await printService.loadPrintList({ templateStatus: 1 }).finally(hideToast)
      if (code !== 200) return false
      const category = good().base.parentCategory?.id
      templates = (data?.list ?? []).filter(({ fitType }) => fitType.some(({ id }) => id === category))
    }
    if (!templates.length) {
      showToast({ message: '当前暂无匹配模版，请创建相应模版后打印' })
      return false
    }
    template = await pickTemplate(templates)
    return !!template
  }

  return useSave({
    check: choose,
    loadingText: '图片生成中',
    send: () => printService.getPrintProductImage({ printId: template!.id, productId: good().id }),
    stays: true,
    done: (label) => (label ? void print(label.imageUrl, template!) : showToast({ message: '图片生成失败，请重试' })),
  }, busy).save
}
