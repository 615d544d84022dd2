/*
 * Tests the page for the fields of a product: it loads a mixed configuration, removes and adds
 * fields by tapping, and checks the one object that is saved.
 */
import { expect, test, vi } from 'vitest'
import { startPages, tap } from '@/components/testing'
import { goodService } from '@/services/good'
import { ok } from '@/services/testing'
import InfoPage from './good-info-setting.vue'

test('fields are numbered in the order shown, and price kinds keep their choice while they are off', async () => {
  const field = (id: string, checked: 1 | 2, sort: number) => ({ id, groupName: id, formType: '文本', checked, sort })
  vi.spyOn(goodService, 'getGoodConfigs').mockResolvedValue(
    ok({
      shopGoodNoStatus: 2,
      priceTypeStatus: 2,
      list: [field('A', 1, 8), field('B', 1, 3), field('C', 1, 5), field('D', 2, 1)],
      priceList: [
        { id: '1', groupName: '直播', checked: 1 },
        { id: '2', groupName: '闲鱼', checked: 2 },
      ],
    }),
  )
  const save = vi.spyOn(goodService, 'updateGoodConfigs').mockResolvedValue(ok(null))
  await startPages({ settings: InfoPage })
  // By their sort numbers the checked fields start as B, C, A. Removing B leaves C, A; adding D
  // and then B appends them, giving C, A, D, B, numbered 1 to 4. The unchecked price kind is
  // loaded as 2 but saved as -1.
  await tap('移除B（文本）', '添加D（文本）', '添加B（文本）', '保存配置')
  await vi.waitFor(() =>
    expect(save).toHaveBeenCalledWith({
      shopGoodNoStatus: 2,
      priceTypeStatus: 2,
      list: ['C', 'A', 'D', 'B'].map((id, at) => ({ id, sort: at + 1 })),
      priceList: [
        { id: '1', checked: 1 },
        { id: '2', checked: -1 },
      ],
    }),
  )
})
