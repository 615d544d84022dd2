import { storage } from '@/device/storage'
import { system } from '@/device/system'
import { showActionSheet, showModal } from '@/shell'
import { VnxEnv, currentEnv, defaultEnv, setCurrentEnv } from './servers'
import { StorageTypes } from './storage-keys'

const envList: { key: VnxEnv; label: string }[] = [
  { key: VnxEnv.test, label: 'test' },
  { key: VnxEnv.mock, label: 'pre' },
  { key: VnxEnv.production, label: 'production' },
  { key: VnxEnv.ntest, label: 'dev' },
  { key: VnxEnv.lumeaWeb, label: 'lumea web' },
]

/** What the sign-in page shows of an environment that isn't the shops' own: somebody may have left the phone in it. */
export const testEnvironment = () =>
  currentEnv.value === defaultEnv ? '' : `${envList.find(({ key }) => key === currentEnv.value)?.label ?? ''}环境`

const TAPS = 30
const PAUSE = 3000
let taps = 0
let pause: ReturnType<typeof setTimeout> | undefined

/** Testers switch the environment by tapping the title of the sign-in page 30 times without a pause. */
export async function changeEnvTap() {
  clearTimeout(pause)
  pause = setTimeout(() => (taps = 0), PAUSE)
  if (++taps < TAPS) return
  taps = 0
  const label = envList.find(({ key }) => key === currentEnv.value)?.label ?? ''
  if (await showModal({ title: '提示', content: `当前环境为${label}环境，是否确认切换环境？` })) await changeEnv()
}

async function changeEnv() {
  const choice = await showActionSheet({ title: '请选择环境', items: envList.map(({ label }) => `${label}环境`) })
  if (choice === undefined) return
  const { key } = envList[choice]!
  setCurrentEnv(key)
  await storage.setStorage(StorageTypes.VNX_ENV, key)
  if (system.platform === 'android')
    await showModal({
      title: '提示',
      content: '切换环境后请手动杀掉应用后重新进入，否则群聊key会保留之前环境!',
      showCancel: false,
    })
}
