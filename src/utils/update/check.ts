import { getVnxEnv } from '@/configs'
import { StorageTypes } from '@/configs/storage-keys'
import { updateKey } from '@/configs/update'
import { version as installed } from '@/configs/version'
import { inContainer } from '@/device/container'
import { callServer } from '@/device/server-call'
import { storage } from '@/device/storage'
import { bus, getUniquePickEvent, openPage } from '@/shell'
import type { ApiResponse } from '../request/types'
import { hideToast, showToast } from '../toast'
import { updateWidget } from './install'
import { openStore } from './store-page'
import { getLowerVersion, isSameVersion, shouldUpdate, splitVersion } from './version'

export interface VersionRecord {
  version: string
  minVersion?: string
  /** 1 forced, 3 silent, any other number: offered. */
  updateWay: number
  url: string
  /** Lines separated by "&". */
  popupContent?: string
}

async function askVersion(): Promise<VersionRecord | undefined> {
  const { status, body } = await callServer(`${getVnxEnv().url}/api/Open/GetAppVersion`, {})
  const { code, data } = JSON.parse(body) as ApiResponse<VersionRecord>
  return status === 200 && code === 200 && data ? data : undefined
}

/** Says that this version is too old and has to be updated in the store. */
const toForcedUpdate = () =>
  openPage('pages/modal/forceupdate-modal', {
    message: '当前版本过低，请更新至最新版本后使用。',
    title: '提示',
    showCancel: false,
    confirmText: '确认',
  })

const toUpdatePage = (update: VersionRecord, force: boolean) =>
  openPage('pages/modal/update-modal', { update, forceUpdate: force })

/** Offers the way to the store. The dialog stays open, so that it is still there when the user comes back. */
function offerStore(showCancel: boolean) {
  const eventName = getUniquePickEvent()
  const stop = bus.on(eventName, (answer) => (answer === 'confirm' ? openStore() : stop()))
  const question = {
    title: '提示',
    message: '当前检测到新版本更新，是否立即前往更新？',
    autoClose: false,
    showCancel,
    eventName,
  }
  return openPage('pages/modal/confirm', question)
}

/** Looks for a new version of the app. Only a check that the user has started (`manual`) reports that there is none. */
export async function checkUpdate(manual = false) {
  if (!inContainer()) return manual ? showToast({ message: '网页版无需更新' }) : undefined
  if (manual) showToast({ type: 'loading', message: '检查更新中' })
  let record: VersionRecord | undefined
  try {
    record = await askVersion()
  } catch (error) {
    console.error(error)
  } finally {
    if (manual) hideToast()
  }
  if (record) await offerUpdate(record, manual)
}

async function offerUpdate(record: VersionRecord, manual: boolean) {
  const { triple, build } = splitVersion(record.version)
  const low = getLowerVersion(`${installed.name}-${installed.code}`, record.minVersion)
  if (low.isLarge) return toForcedUpdate()
  if (shouldUpdate(triple, installed.name)) return offerStore(manual)

  if (isSameVersion(triple, installed.name) && build > installed.code) {
    const silent = record.updateWay === 3 && !manual
    const force = record.updateWay === 1 || (!manual && !silent && low.result)
    // Without a key packages can't be checked, so updates come only from the store.
    if (!updateKey) return force ? toForcedUpdate() : manual ? offerStore(true) : undefined
    if (manual || force) return toUpdatePage(record, force)
    if (silent) return updateWidget(record.url, record.version)
    const ignored = await storage.getStorage<string>(StorageTypes.VNX_IGNORE_VERSION).catch(() => undefined)
    return ignored === record.version ? undefined : toUpdatePage(record, false)
  }
  if (manual) showToast({ message: '当前已是最新版本' })
}
