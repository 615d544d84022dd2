import { post } from '@/utils/request/operation'

export const recordService = {
  getOperateTypeList: post('/api/OperateLog/GetOperateTypeList'),
  getOperateList: post('/api/OperateLog/GetOperateList'),
}
