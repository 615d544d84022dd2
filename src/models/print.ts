import type { SourceItem } from './source-item'

/** How a merchant's labels look. */
export interface LabelTemplate {
  id: string
  templateName: string
  /** 1 prints over Bluetooth, 2 over Wi-Fi. */
  printerType: string | number
  /** The top categories that it fits. */
  fitType: SourceItem<string>[]
  sizeChartName: string
}
