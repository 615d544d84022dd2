import { type PermissionState, registerPlugin } from '@capacitor/core'

/**
 * A vendor's native plug-in. On phones the plug-in of this name answers. Development has a stand-in;
 * everywhere else its calls reject with the code "UNIMPLEMENTED".
 * Never return the object from an async function: it would be asked for then(), and the await would hang.
 */
export const labelPrinter = registerPlugin<LabelPrinter>('LabelPrinter', import.meta.env.DEV ? { web: async () => new (await import('./label-printer.web')).LabelPrinterWeb() } : {})

export interface LabelPrinter {
  checkPermissions(): Promise<{ bluetooth: PermissionState }>
  requestPermissions(): Promise<{ bluetooth: PermissionState }>
  search(): Promise<{ printers: { id: string; name: string }[] }>
  print(job: { printer: string; image: string }): Promise<void>
}
