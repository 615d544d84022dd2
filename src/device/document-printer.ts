import { openInBrowser } from './browser'
import { inContainer } from './container'
import { keepFile, readFile, removeLocalFile } from './files'
import { system } from './system'
import { wifiPrinter } from './wifi-printer'

let frame: HTMLIFrameElement | undefined
/** Prints a file by way of a frame. Browsers allow that only for files of the page's own origin. */
async function printInFrame(address: string) {
  const shown = document.createElement('iframe')
  shown.src = keepFile(new Blob([await readFile(address)], { type: 'application/pdf' })) // marked as a PDF, because a web page in this frame would have the app's rights
  shown.style.cssText = 'position: fixed; width: 0; height: 0; border: 0; visibility: hidden'
  await new Promise((resolve, reject) => {
    shown.onload = resolve
    shown.onerror = reject
    // The dialog of the former print is closed by now.
    if (frame) removeLocalFile(frame.src)
    frame?.remove()
    frame = document.body.appendChild(shown)
  })
  shown.contentWindow!.print()
}

/**
 * Hands a PDF to the system's print dialog, in development to the sandbox's printer. Browsers on phones only show the
 * file; the user prints it from their menu.
 */
export function printDocument(address: string): Promise<void> {
  if (import.meta.env.DEV || inContainer()) return wifiPrinter.systemPDFPrint({ document: address })
  if (system.platform === 'web' && navigator.pdfViewerEnabled) return printInFrame(address)
  return openInBrowser(address, {
    title: '打印文件已生成',
    content: '打开后，可在浏览器菜单中打印',
    confirmText: '打开',
  })
}
