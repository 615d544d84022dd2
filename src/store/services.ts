// The services that the stores use. They are one file outside the start script, because all of them are needed once the
// first page is shown.
export { b2bService } from '@/services/b2b'
export { commonService } from '@/services/common'
export { goodService } from '@/services/good'
export { orgService } from '@/services/organisation'
export { userService } from '@/services/user'
export { quietly } from '@/utils/request/request'
export { refreshToken } from '@/utils/request/token'
