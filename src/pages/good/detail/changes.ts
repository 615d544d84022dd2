import type { Ref } from 'vue'
import { useSave } from '@/hooks/save'
import type { WholeGood } from '@/models/good/product-param'
import { GoodStatusCode } from '@/models/good/states'
import { goodService } from '@/services/good'
import type { ApiResponse } from '@/utils/request/types'

const protectedFields = '商品来源\n商品来源方\n买手\n成本价\n库存数量'
const onShelfNote = '商品将变为已上架状态，此状态下可进行预订、销售等销售业务'
const offShelfNote = '商品将变为待上架状态，此状态下无法进行预订、销售等销售业务'

/** The changes that need no page of their own. One runs at a time, its question included. */
export function useGoodChanges(good: () => WholeGood, busy: Ref<boolean>) {
  const change = (title: string, message: string, send: (ids: string[]) => Promise<ApiResponse>) =>
    useSave({ question: { title, message }, send: () => send([good().id]), stays: true }, busy).save

  return {
    lock: change('确认锁定？', `信息锁定后如下信息将不可修改\n${protectedFields}`, (ids) =>
      goodService.setGoodLockStatus({ ids, status: 1 }),
    ),
    unlock: change('确认解锁？', `信息锁定后如下信息将可进行修改\n${protectedFields}`, (ids) =>
      goodService.setGoodLockStatus({ ids, status: 2 }),
    ),
    putOnShelf: change('确认上架？', onShelfNote, (ids) =>
      goodService.setGoodPutawayStatus({ ids, status: GoodStatusCode.ON_SHELF }),
    ),
    takeOffShelf: change('取消上架？', offShelfNote, (ids) =>
      goodService.setGoodPutawayStatus({ ids, status: GoodStatusCode.WAITING }),
    ),
    keepInStore: change('暂不上架？', offShelfNote, (ids) =>
      goodService.setGoodPutawayStatus({ ids, status: GoodStatusCode.WAITING }),
    ),
    remove: useSave(
      {
        question: {
          title: '确认删除',
          message: '商品删除后30日内可在回收站恢复。发生业务操作或财务已操作成本付款的商品不支持删除。',
        },
        send: () => goodService.deleteProduct({ id: good().id }, () => ({ type: 'remove', detail: { id: good().id } })),
        successText: '删除成功',
      },
      busy,
    ).save,
  }
}
