// What the stores ask the servers with. One file, outside the start script: all of it is needed once the first page shows.
export { b2bService } from '@/services/b2b'
export { commonService } from '@/services/common'
export { goodService } from '@/services/good'
export { orgService } from '@/services/organisation'
export { userService } from '@/services/user'
export { refreshToken } from '@/utils/request/token'
