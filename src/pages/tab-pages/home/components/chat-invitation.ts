import { appConfig, isReviewLogin } from '@/configs'
import { StorageTypes } from '@/configs/storage-keys'
import { storage } from '@/device/storage'
import { isOwnersRole } from '@/models/organisation'
import { type Page, openPage } from '@/shell'
import { useUserStore } from '@/store/user'

/** Invites the merchant's owner into the chat after each start of the app, until he declines for good. */
export async function inviteToChat(home: Page) {
  const { permission, hasPermission, userInfo } = useUserStore()
  if (
    !isOwnersRole(permission.role.name) ||
    !hasPermission('peer_group') ||
    isReviewLogin(userInfo.userLogin, appConfig.applyAccount)
  )
    return
  if (await storage.getStorage(StorageTypes.VNX_CHAT_POSTER_STATE)) return
  await Object.assign(new Image(), { src: '/static/images/chat-poster.png' }).decode() // so that the dialog appears complete
  if (home.shown) await openPage('pages/tab-pages/home/components/chat-poster')
}
