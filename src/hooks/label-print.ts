import type { LabelTemplate } from '@/models/print'
import { printService } from '@/services/print'
import { pickTemplate, print } from '@/utils/print'
import type { ApiResponse } from '@/utils/request/types'
import { showToast } from '@/utils/toast'
import { type Lock, useSave } from './save'

interface Label {
  /** The item's top category: it decides which templates fit. */
  category: () => unknown
  /** Lets the server draw the label. */
  draw: (printId: string) => Promise<ApiResponse<{ imageUrl: string }>>
}

/** Prints the label of an item with one of the templates for its category. */
export function useLabelPrint({ category, draw }: Label, busy?: Lock) {
  let templates: LabelTemplate[] = []
  let template: LabelTemplate | undefined
  /** The templates for the item's category, which may have changed since the last time. */
  const fitting = () => templates.filter(({ fitType }) => fitType?.some(({ id }) => String(id) === String(category())))

  async function choose() {
    if (!fitting().length) {
      const { code, data } = await printService.loadPrintList({ templateStatus: 1 })
      if (code !== 200) return false
      templates = data?.list ?? []
    }
    template = await pickTemplate(fitting())
    return !!template
  }

  return useSave(
    {
      check: choose,
      loadingText: '图片生成中',
      send: () => draw(template!.id),
      stays: true,
      done: (label) => (label ? void print(label.imageUrl, template!) : showToast({ message: '图片生成失败，请重试' })),
    },
    busy,
  ).save
}
