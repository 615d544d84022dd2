import { expect, test, vi } from 'vitest'
import { openPage, startPages } from '@/components/testing'
import { maintainService } from '@/services/maintain'
import Record from './record.vue'

test('an order to which nothing has happened has an empty record, no failed one', async () => {
  vi.spyOn(maintainService, 'loadMaintainRecord').mockResolvedValue({
    code: 200,
    msg: '',
    data: { list: null as never },
  })
  await startPages({ home: { render: () => null }, record: Record })
  await openPage('record', { id: '1' })
  await vi.waitFor(() => expect(document.querySelector('.no-data')?.textContent).toContain('当前暂无操作记录'))
  expect(document.body.textContent).not.toContain('重新加载')
})
