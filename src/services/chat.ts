/*
 * Reads chat users and saves the user's chat profile; saving takes only merged values and
 * refreshes what shows `profile`.
 */
import type { ChatProfileForm, ChatUser } from '@/models/chat'
import { chat } from '@/utils/request/side-services'
import { edits } from './changes'

export const chatService = {
  modifyUser: edits('profile', chat.post<unknown, ChatProfileForm>('/IM/api/User/ModifyUser')),
  getUserInfo: (user: { userId?: string } = {}) =>
    chat.post<ChatUser, { userId?: string }>('/IM/api/User/GetUserInfo')(user),
}
