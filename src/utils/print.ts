import { system } from '@/device/system'
import { wifiPrinter } from '@/device/wifi-printer'
import type { LabelTemplate, OrderTemplate } from '@/models/print'
import { openForAnswer, openPage } from '@/shell'
import { getUrlBase64 } from './base64'
import { confirm } from './dialogs'
import { showToast } from './toast'

/** Prints on an iPhone, which finds the printer by itself. */
async function printAtOnce(address: string): Promise<void> {
  try {
    await wifiPrinter.touchOnWifiPrint({ image: await getUrlBase64(address) })
  } catch (error) {
    console.error(error)
    if ((error as { code?: string }).code === 'UNIMPLEMENTED') return showToast({ message: '当前设备不支持标签打印机' })
    if ((await confirm({ message: '标签打印失败，请检查网络和打印机', confirmText: '重试' })) === 'confirm')
      return printAtOnce(address)
  }
}

/** Prints a label, given the address of its picture. If the user has to choose a printer, a page for that opens. */
export async function print(
  imageData: string,
  { printerType, sizeChartName }: Pick<LabelTemplate, 'printerType' | 'sizeChartName'>,
) {
  if (String(printerType) !== '2')
    await openPage('pages/setting/print/print-setPrinter', { imageData, type: 2, sizeChartName })
  else if (system.platform === 'ios') await printAtOnce(imageData)
  else await openPage('pages/setting/print/print-setPrinter', { imageData, type: 1 })
}

/** Lets the user choose the template for a label or an order. Without any template he gets a message. */
export async function pickTemplate<Template extends LabelTemplate | OrderTemplate>(templates: Template[]) {
  if (!templates.length) return void showToast({ message: '当前暂无匹配模版，请创建相应模版后打印' })
  const dataSource = templates.map((template) => ({
    id: template.id,
    name: 'name' in template ? template.name : template.templateName,
  }))
  const picked = await openForAnswer('pages/modal/simple-picker', { props: { title: '打印模版', dataSource } })
  return templates.find(({ id }) => id === picked)
}
