import { WebPlugin } from '@capacitor/core'
import type { RfidReaderPlugin } from './rfid-reader'

/** Stands in for a reader: it finds the tags that the sandbox answers, a few at a time. The key F9 is its trigger. */
export class RfidReaderWeb extends WebPlugin implements RfidReaderPlugin {
  private timer?: ReturnType<typeof setInterval>

  async overScan() {}
  async initUHF() {}
  async readTag() {
    const around: string[] = await (await fetch('/sandbox/tags')).json()
    clearInterval(this.timer)
    this.timer = setInterval(() => {
      const dataList = around.splice(0, 3)
      around.push(...dataList)
      this.notifyListeners('callback', { dataList })
    }, 150)
  }
  async stopInventory() {
    clearInterval(this.timer)
  }
}
