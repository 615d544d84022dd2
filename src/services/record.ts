import type { OperateLogEntry, OperateLogQuery } from '@/models/operate-log'
import type { SourceItem } from '@/models/source-item'
import { post, query } from '@/utils/request/operation'
import type { PageData, Paging } from '@/utils/request/types'

export const recordService = {
  getOperateTypeList: post<SourceItem<string>[], { module: number }>('/api/OperateLog/GetOperateTypeList'),
  getOperateList: query<PageData<OperateLogEntry>, Paging & OperateLogQuery>('/api/OperateLog/GetOperateList'),
}
