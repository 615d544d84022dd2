import type {
  LabelTemplate,
  LabelTemplateForm,
  LabelTemplateOptions,
  OrderTemplate,
  OrderTemplateForm,
} from '@/models/print'
import { post } from '@/utils/request/operation'
import type { WithId } from '@/utils/request/types'
import { changes, edits, removes } from './changes'

/** A label that the server draws: a template, filled with the values of an item. */
interface Label {
  printId: string
  productId: string
}

export const printService = {
  loadPrintList: post<{ list?: LabelTemplate[] }, { templateStatus: 1 | 2 }>('/api/TemplatePrint/GetTemplatePrintList'),
  loadPrintModeInfo: () => post<LabelTemplateOptions>('/api/TemplatePrint/GetPrintTemplateData')(),
  createPrintMode: changes(
    'labelTemplate',
    post<unknown, LabelTemplateForm>('/api/TemplatePrint/AddTemplatePrintInfo'),
  ),
  editPrintMode: edits('labelTemplate', post<unknown, LabelTemplateForm>('/api/TemplatePrint/SaveTemplatePrintInfo')),
  deletePrintMode: removes('labelTemplate', post<unknown, WithId>('/api/TemplatePrint/DelTemplatePrintById')),
  loadPrintDetailInfo: post<LabelTemplate, WithId>('/api/TemplatePrint/GetTemplatePrintDetails'),
  getPrintProductImage: post<{ imageUrl: string }, Label>('/api/TemplatePrint/GetPrintProductImage'),
  batchGetPrintImage: post<{ imageUrl: string }[], Label[]>('/api/TemplatePrint/GetPrintProductImageList'),
  /** The label of a customer's item that is being maintained. */
  printOutImage: post<{ imageUrl: string }, Label & { orderId: string }>(
    '/api/TemplatePrint/PrintMaintainOuterProductImage',
  ),

  loadsalePrintList: post<{ list?: OrderTemplate[] }, { templateStatus: 1 | 2; pageIndex?: 1; pageSize?: 100 }>(
    '/api/OrderPrint/GetTemplateList',
  ),
  loadsalePrintDetail: post<OrderTemplate, WithId>('/api/OrderPrint/GetTemplateDetail'),
  addPrintTemplate: changes('receiptTemplate', post<unknown, OrderTemplateForm>('/api/OrderPrint/AddTemplate')),
  updatePrintTemplate: edits(
    'receiptTemplate',
    post<unknown, WithId & OrderTemplateForm>('/api/OrderPrint/EditTemplate'),
  ),
  deletePrintTemplate: removes('receiptTemplate', post<unknown, WithId>('/api/OrderPrint/DeleteTemplate')),

  // Not used by any page: newer operations have replaced them
  printImage: post('/api/Product/PrintImage'),
  getPrintImage: post('/api/OrderPrint/GetPrintOrderImage'),
}
