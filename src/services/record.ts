import type { OperateLogEntry, OperateLogQuery } from '@/models/operate-log'
import type { SourceItem } from '@/models/source-item'
import { list, query } from '@/utils/request/operation'
import type { PageData, Paging } from '@/utils/request/types'

export const recordService = {
  getOperateTypeList: list<SourceItem<string>, { module: number }>('/api/OperateLog/GetOperateTypeList'),
  getOperateList: query<PageData<OperateLogEntry>, Paging & OperateLogQuery>('/api/OperateLog/GetOperateList'),
}
