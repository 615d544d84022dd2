import type { UserSession } from '@/models/user'
import { post } from '@/utils/request/operation'

export const authService = {
  login: post<Pick<UserSession, 'reToken'>>('/api/Login/Login', { interceptor: false }),
  smsLogin: post<Pick<UserSession, 'reToken'>>('/api/Login/MobileLogin', { interceptor: false }),
  applyIn: post('/api/ShopSettled/AddApplicationInfo', { interceptor: false }),
  register: post('/api/ShopSettled/AddRecruitmentInfo', { interceptor: false }),
}
