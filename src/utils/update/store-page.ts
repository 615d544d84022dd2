import { storePages } from '@/configs/update'
import { openInBrowser, openInStore } from '@/device/browser'
import { system } from '@/device/system'
import { showToast } from '@/utils/toast'

/** Opens the app's page in the phone's store or, if there is no store, the download page. */
export function openStore() {
  const address = (system.platform === 'ios' ? storePages.ios : storePages.android) || storePages.download
  if (!address) return showToast({ message: '请前往应用商店更新' })
  void openInStore(address)
  // If the app is still visible after a moment, the phone has no store.
  if (system.platform !== 'ios' && address !== storePages.download && storePages.download)
    setTimeout(() => document.visibilityState === 'visible' && openInBrowser(storePages.download), 1500)
}
