import { WebPlugin } from '@capacitor/core'
import type { LabelPrinter } from './label-printer'

export class LabelPrinterWeb extends WebPlugin implements LabelPrinter {
  checkPermissions = async () => ({ bluetooth: 'granted' as const })
  requestPermissions = this.checkPermissions
  async search() {
    return { printers: [{ id: 'web', name: '虚拟打印机' }] }
  }
  async print({ printer }: { printer: string; image: string }) {
    if (printer !== 'web') throw new Error(`no such printer: ${printer}`)
  }
}
