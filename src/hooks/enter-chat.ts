import { chatService } from '@/services/chat'
import { openPage } from '@/shell'
import { useImStore } from '@/store/im'
import { showProfile } from '@/store/im/people'
import { hideToast, showToast } from '@/utils/toast'

/**
 * Opens the dealers' chat with `enter`. A user without a profile is led to creating one. If the profile hasn't loaded,
 * the server is asked first; without an answer nothing opens. The caller has checked the right.
 */
export async function enterChat(enter: () => unknown, setUp: () => unknown = () => openPage('pages/chat/user-init')) {
  const im = useImStore()
  void im.init()
  if (!im.userDetail.mobileNo) {
    showToast({ type: 'loading', message: '加载中' })
    const answer = await chatService.getUserInfo().catch(console.error).finally(hideToast)
    if (answer?.code !== 200) return // the request layer has shown the reason
    if (answer.data) showProfile(answer.data)
  }
  return im.userDetail.mobileNo ? enter() : setUp()
}
