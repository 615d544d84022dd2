import { openInBrowser } from './browser'
import { inContainer } from './container'
import { keepFile, removeLocalFile } from './files'
import { readFile } from './read-file'
import { system } from './system'
import { wifiPrinter } from './wifi-printer'

/** In ms: how long a frame may take to show a file that is here already. Some browsers never do. */
const FRAME_PATIENCE = 3000

let frame: HTMLIFrameElement | undefined
/**
 * Prints a file by way of a frame, and answers whether the browser can do that. Browsers allow it only for files of the
 * page's own origin.
 */
async function printInFrame(address: string) {
  const shown = document.createElement('iframe')
  shown.src = keepFile(new Blob([await readFile(address)], { type: 'application/pdf' })) // marked as a PDF, because a web page in this frame would have the app's rights
  shown.style.cssText = 'position: fixed; width: 0; height: 0; border: 0; visibility: hidden'
  const isShown = await new Promise<boolean>((resolve) => {
    shown.onload = () => resolve(true)
    setTimeout(resolve, FRAME_PATIENCE, false)
    // The dialog of the former print is closed by now.
    if (frame) removeLocalFile(frame.src)
    frame?.remove()
    frame = document.body.appendChild(shown)
  })
  if (isShown) shown.contentWindow!.print()
  return isShown
}

/**
 * Hands a PDF to the system's print dialog, in development to the sandbox's printer. Browsers on phones only show the
 * file; the user prints it from their menu.
 */
export async function printDocument(address: string): Promise<void> {
  if (import.meta.env.DEV || inContainer()) return wifiPrinter.systemPDFPrint({ document: address })
  if (system.platform === 'web' && navigator.pdfViewerEnabled && (await printInFrame(address))) return
  return openInBrowser(address, {
    title: '打印文件已生成',
    content: '打开后，可在浏览器菜单中打印',
    confirmText: '打开',
  })
}
