import { printDocument } from '@/device/document-printer'
import { type Lock, useSave } from '@/hooks/save'
import type { OrderTemplate } from '@/models/print'
import type { SaleOrder } from '@/models/order/record'
import { orderService } from '@/services/order'
import { printService } from '@/services/print'
import { pickTemplate } from '@/utils/print'
import { showToast } from '@/utils/toast'

async function print(document: string | null) {
  if (!document) return showToast({ message: '模版生成失败，请重试' })
  try {
    await printDocument(document)
  } catch (error) {
    console.error(error)
    const { code } = error as { code?: string }
    showToast({ message: code === 'UNIMPLEMENTED' ? '当前设备不支持打印' : '打印失败，请重试' })
  }
}

/** Prints an order with one of the merchant's templates. */
export function useOrderPrint(busy: Lock) {
  /** The merchant's templates. While there are none, each tap looks again: a colleague may have created one. */
  let templates: OrderTemplate[] | undefined
  let template: OrderTemplate | undefined

  async function loadTemplates() {
    const { code, data } = await printService.loadsalePrintList({ templateStatus: 1 })
    return code === 200 ? (data?.list ?? []) : undefined
  }
  async function chooseTemplate() {
    if (!templates?.length) templates = await loadTemplates()
    if (!templates) return false
    template = await pickTemplate(templates)
    return !!template
  }

  return useSave(
    {
      check: chooseTemplate,
      loadingText: '模版生成中',
      send: ({ id }: SaleOrder) => orderService.createPDF({ orderId: id, id: template!.id }),
      stays: true,
      done: print,
    },
    busy,
  ).save
}
