import { onBeforeUnmount } from 'vue'
import { appConfig, isReviewLogin } from '@/configs'
import { StorageTypes } from '@/configs/storage-keys'
import { storage } from '@/device/storage'
import { useUserStore } from '@/store/user'

/**
 * Looks for a new version of the app once after each sign-in. After a start with a session this has already been done.
 */
export function checkUpdateOnce() {
  async function check() {
    if (isReviewLogin(useUserStore().userInfo.userLogin, appConfig.androidApplyAccount)) return
    if (await storage.getStorage(StorageTypes.LOGIN_CHECK_UPDATE_STATE)) return
    await storage.setStorage(StorageTypes.LOGIN_CHECK_UPDATE_STATE, true)
    const { checkUpdate } = await import('@/utils/update/check')
    await checkUpdate()
  }
  const timer = setTimeout(() => void check().catch(console.error), 300)
  onBeforeUnmount(() => clearTimeout(timer))
}
