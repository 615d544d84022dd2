import { storage } from '@/device/storage'
import { openPage, type PagePath } from '@/shell'

/** Opens a guidance page over the current one, once on each device. `key` is one of `GuidanceTypes`. */
export async function openGuidance(key: string, route: PagePath) {
  try {
    if (await storage.getStorage(key)) return
    void openPage(route)
    await storage.setStorage(key, true)
  } catch (error) {
    console.error(error)
  }
}
