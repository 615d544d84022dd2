import type { OperateLogEntry } from '@/models/operate-log'
import type { SourceItem } from '@/models/source-item'
import { post } from '@/utils/request/operation'
import type { PageData } from '@/utils/request/types'

export const recordService = {
  getOperateTypeList: post<SourceItem<string>[], { module: number }>('/api/OperateLog/GetOperateTypeList'),
  getOperateList: post<PageData<OperateLogEntry>>('/api/OperateLog/GetOperateList'),
}
