import { storePages } from '@/configs/update'
import { system } from '@/device/system'
import { showToast } from '@/utils/toast'

/** Opens the app's page in the phone's store; where no store answers, the download page. */
export function openStore() {
  const address = (system.platform === 'ios' ? storePages.ios : storePages.android) || storePages.download
  if (!address) return showToast({ message: '请前往应用商店更新' })
  window.open(address, '_system')
  // A phone without a store stays on this page.
  if (system.platform !== 'ios' && address !== storePages.download && storePages.download)
    setTimeout(() => document.visibilityState === 'visible' && window.open(storePages.download, '_system'), 1500)
}
