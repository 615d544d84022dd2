import { chatService } from '@/services/chat'
import { openPage } from '@/shell'
import { useImStore } from '@/store/im'
import { showProfile } from '@/store/im/people'
import { hideToast, showToast } from '@/utils/toast'

/**
 * Goes on into the chat between dealers; who has no profile there is led to set one up. A profile that hasn't loaded
 * isn't missing, so the server is asked, and without its answer nothing opens. The caller has checked the right.
 */
export async function enterChat(enter: () => unknown, setUp: () => unknown = () => openPage('pages/chat/user-init')) {
  const im = useImStore()
  void im.init()
  if (!im.userDetail.mobileNo) {
    showToast({ type: 'loading', message: '加载中' })
    const answer = await chatService.getUserInfo().catch(console.error).finally(hideToast)
    if (answer?.code !== 200) return // the request layer has told why
    if (answer.data) showProfile(answer.data)
  }
  return im.userDetail.mobileNo ? enter() : setUp()
}
