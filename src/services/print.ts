import type { LabelTemplate, OrderTemplate } from '@/models/print'
import { post } from '@/utils/request/operation'
import type { PageData } from '@/utils/request/types'

export const printService = {
  loadPrintList: post<PageData<LabelTemplate>, { templateStatus: 1 }>('/api/TemplatePrint/GetTemplatePrintList'),
  loadPrintModeInfo: () => post('/api/TemplatePrint/GetPrintTemplateData')(),
  createPrintMode: post('/api/TemplatePrint/AddTemplatePrintInfo'),
  editPrintMode: post('/api/TemplatePrint/SaveTemplatePrintInfo'),
  deletePrintMode: post('/api/TemplatePrint/DelTemplatePrintById'),
  loadPrintDetailInfo: post('/api/TemplatePrint/GetTemplatePrintDetails'),
  getPrintProductImage: post<{ imageUrl: string }, { printId: string; productId: string }>('/api/TemplatePrint/GetPrintProductImage'),
  printImage: post('/api/Product/PrintImage'),
  batchGetPrintImage: post<{ imageUrl: string }[], { printId: string; productId: string }[]>('/api/TemplatePrint/GetPrintProductImageList'),
  printOutImage: post('/api/TemplatePrint/PrintMaintainOuterProductImage'),

  loadsalePrintList: post<{ list: OrderTemplate[] }, { templateStatus: 1 }>('/api/OrderPrint/GetTemplateList'),
  loadsalePrintDetail: post('/api/OrderPrint/GetTemplateDetail'),
  addPrintTemplate: post('/api/OrderPrint/AddTemplate'),
  updatePrintTemplate: post('/api/OrderPrint/EditTemplate'),
  deletePrintTemplate: post('/api/OrderPrint/DeleteTemplate'),
  getPrintImage: post('/api/OrderPrint/GetPrintOrderImage'),
}
