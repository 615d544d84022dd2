import { expect, test, vi } from 'vitest'
import { openPage, startPages, tap } from '@/components/testing'
import type { RoleModule } from '@/models/organisation'
import { orgService } from '@/services/organisation'
import { ok } from '@/services/testing'
import EditPage from './edit.vue'

const action = (actionCode: string, select = 0) => ({ actionCode, actionName: actionCode, select })
const modules: RoleModule[] = [
  {
    moduleCode: 'goods',
    moduleName: '商品',
    children: [
      {
        moduleCode: 'stock',
        moduleName: '库存',
        actionGroups: [{ groupName: '操作', groupType: 1, actions: [action('edit', 1), action('delete')] }],
        children: [
          {
            moduleCode: 'prices',
            moduleName: '价格',
            actionGroups: [{ groupName: '范围', groupType: 2, actions: [action('all'), action('own')] }],
          },
        ],
      },
      { moduleCode: 'count', moduleName: '盘点' },
    ],
  },
]

test('modules are granted as a whole or one by one, and only what was confirmed is saved', async () => {
  vi.spyOn(orgService, 'getRoleModules').mockResolvedValue(ok(modules))
  const add = vi.fn().mockResolvedValue(ok(null))
  vi.spyOn(orgService, 'addRole').mockImplementation(add)
  await startPages({ opener: { render: () => null }, edit: EditPage })
  await openPage('edit', { department: { id: 'D1', name: '总部' } })
  await vi.waitFor(() => expect(document.querySelector('input')).not.toBeNull())
  const name = document.querySelector('input')!
  name.value = '店员'
  name.dispatchEvent(new Event('input'))
  await tap('保存')
  expect(add).not.toHaveBeenCalled()

  await tap('商品', '库存(1/1)', 'delete', '关闭', '库存(1/1)', 'own', '确认', '盘点')
  document.querySelector<HTMLElement>('[role=switch]')!.click()
  await tap('确认')
  await tap('保存')
  await vi.waitFor(() =>
    expect(add).toHaveBeenCalledWith({
      roleName: '店员',
      deptId: 'D1',
      remark: '',
      powerList: [
        { moduleCode: 'goods', actionList: [] },
        { moduleCode: 'stock', parentCode: 'goods', actionList: ['edit'] },
        { moduleCode: 'prices', parentCode: 'stock', actionList: ['own'] },
      ],
    }),
  )
})
