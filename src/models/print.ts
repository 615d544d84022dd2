import type { LabelBoard } from '@/device/label-printer'
import type { CategoryNode } from './dictionary'

/** A template for labels. */
export interface LabelTemplate {
  id: string
  templateName: string
  /** 1 prints over Bluetooth, 2 over Wi-Fi. */
  printerType: string | number
  /** The top categories that the template is for. */
  fitType?: { id: string | number; name: string }[]
  sizeChartId: string
  sizeChartName: string
  printContents?: { id: string }[]
  /** The number in the code: 1 the item's, 2 the shop's own. */
  showCodeMode?: number
  /** 1 in use, 2 stopped. */
  templateStatus: 1 | 2
  preview?: string
}
/** The template as it is saved; `id` is empty for a new one. */
export type LabelTemplateForm = Omit<LabelTemplate, 'sizeChartName' | 'fitType' | 'printContents' | 'preview'> & {
  fitType: CategoryNode[]
  printContents: string[]
}

/** Wi-Fi labels come from a roll: they have one width and any height. */
export const isWifi = ({ printerType }: Pick<LabelTemplate, 'printerType'>) => String(printerType) === '2'

/** A value that labels can show, with a sample. */
export interface LabelContent {
  contentId: string
  contentName: string
  defaultValue?: string
}
/** The options for templates. */
export interface LabelTemplateOptions {
  /** 1: the shop numbers its goods itself. */
  shopGoodNoStatus: number
  printTypeList: { typeId: string; typeName: string }[]
  sizeList: { sizeId: string; sizeName: string; printType: number }[]
  contentList1: LabelContent[]
  /** For jewellery. */
  contentList2: LabelContent[]
}
/** Special ids: the size of jewellery labels, and the contents that are not lines of text. */
export const LabelIds = {
  jewelry: '47cf0f72-aeac-11ed-b7c5-7cd30abeacf8',
  merchantName: '7d532904-aebc-11ed-b170-0c42a1f6bea8',
  productNo: '7d532c9e-aebc-11ed-b170-0c42a1f6bea8',
  shopProductNo: '7d532cec-aebc-11ed-b170-0c42a1f6bea8',
  jewelryProductNo: '7d5330f3-aebc-11ed-b170-0c42a1f6bea8',
  jewelryShopProductNo: '7d53312e-aebc-11ed-b170-0c42a1f6bea8',
} as const

/** A template for printed orders. */
export interface OrderTemplate {
  id: string
  name: string
  /** 1 in use, 2 stopped. */
  templateStatus: 1 | 2
  /** A picture at the head, and words at the foot. */
  logo?: string
  footer?: string
  preview?: string
}
/** The template as it is saved. */
export type OrderTemplateForm = Required<Omit<OrderTemplate, 'id' | 'preview'>>

const papers: Record<string, { width: number; height: number }> = {
  '25x30(珠宝标签)': { width: 25, height: 30 },
  '40x60': { width: 40, height: 60 },
}
/** The paper for a template's label. Labels for jewellery are printed sideways. */
export const boardOf = ({ sizeChartName }: Pick<LabelTemplate, 'sizeChartName'>): LabelBoard => ({
  ...(papers[sizeChartName] ?? { width: 40, height: 80 }),
  rotate: sizeChartName.includes('珠宝标签') ? 90 : 0,
})

/** The reports of Bluetooth label printers, by the maker's numbers. */
export const PrinterErrorCode: Record<number, string> = {
  1: '盒盖打开',
  2: '缺纸',
  3: '电量不足',
  4: '电池异常',
  5: '手动停止（按键）',
  6: '数据错误',
  7: '温度过高',
  8: '出纸异常',
  9: '正在打印',
  10: '没有检测到打印头',
  11: '环境温度过低',
  12: '打印头未锁紧',
  13: '未检测到碳带',
  14: '不匹配的碳带',
  15: '用完的碳带',
  16: '不支持的纸张类型',
  17: '纸张类型设置失败',
  18: '打印模式设置失败',
  19: '设置浓度失败',
  20: '写入rfid失败',
  21: '边距设置失败',
  22: '通讯异常',
  23: '打印机连接断开',
  24: '画板参数错误',
  25: '旋转角度错误',
  26: 'json参数错误',
  27: '出纸异常（B3S）',
  28: '检查纸张类型',
  29: 'RFID标签未进行写入操作',
  30: '不支持浓度设置',
  31: '不支持的打印模式',
}
