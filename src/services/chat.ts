import { chat } from '@/utils/request/side-services'

export const chatService = {
  modifyUser: chat.post('/IM/api/User/ModifyUser'),
  getUserInfo: (user: object = {}) => chat.post('/IM/api/User/GetUserInfo')(user),
}
