import type { ApplyInRequest, RegisterRequest } from '@/models/registration'
import type { UserSession } from '@/models/user'
import { post } from '@/utils/request/operation'

type Entrance = Pick<UserSession, 'reToken'>

export const authService = {
  login: post<Entrance, { userName: string; password: string }>('/api/Login/Login', { interceptor: false }),
  smsLogin: post<Entrance, { mobile: string; verificationCode: string }>('/api/Login/MobileLogin', {
    interceptor: false,
  }),
  applyIn: post<unknown, ApplyInRequest>('/api/ShopSettled/AddApplicationInfo', { interceptor: false }),
  register: post<unknown, RegisterRequest>('/api/ShopSettled/AddRecruitmentInfo', { interceptor: false }),
}
