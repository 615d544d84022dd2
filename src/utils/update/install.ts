import { updateKey } from '@/configs/update'
import { version as installed } from '@/configs/version'
import { readFile } from '@/device/read-file'
import { keepPackage, readPackage, removePackage, runFrom, wasInstalled } from '@/device/app-package'
import { StorageTypes } from '@/configs/storage-keys'
import { storage } from '@/device/storage'
import { fitsInstalled, openPackage } from './package'

/** A downloaded package that the next start installs. */
interface PendingHotUpdate {
  version: string
  src: string
}

/** Installs an update package if it is signed by us and has a higher build of the installed version. */
export async function installPackage(bytes: ArrayBuffer) {
  const update = await openPackage(bytes, updateKey)
  if (!fitsInstalled(update.version, installed))
    throw new Error(`package ${update.version} does not fit ${installed.name}-${installed.code}`)
  await runFrom(update.files, update.version)
}

/** Downloads a package, which the next start installs. A version that failed there is not tried again in silence. */
export async function updateWidget(url: string, version: string) {
  try {
    if (await wasInstalled(version)) return
    const src = await keepPackage(await (await readFile(url)).arrayBuffer(), version)
    await storage.setStorage(StorageTypes.VNX_DYNAMIC_WIDGET, { version, src } satisfies PendingHotUpdate)
  } catch (error) {
    console.error(error)
  }
}

/** Installs the downloaded package, if there is one, and deletes it in any case. True if the app has to restart. */
export async function installWaitingPackage(): Promise<boolean> {
  const pending = await storage.getStorage<PendingHotUpdate>(StorageTypes.VNX_DYNAMIC_WIDGET)
  if (!pending) return false
  await storage.removeStorage(StorageTypes.VNX_DYNAMIC_WIDGET)
  try {
    if (!fitsInstalled(pending.version, installed)) return false
    await installPackage(await readPackage(pending.src))
    return true
  } catch (error) {
    console.error('the waiting update could not be installed', error)
    return false
  } finally {
    await removePackage(pending.src).catch(console.error)
  }
}
