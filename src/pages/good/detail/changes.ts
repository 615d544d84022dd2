import { ref } from 'vue'
import { type Lock, useSave } from '@/hooks/save'
import type { WholeGood } from '@/models/good/product-param'
import type { ProductDetails } from '@/models/good/record'
import { GoodStatusCode, isInTransit, isOffShelf } from '@/models/good/states'
import { changeOnce, changedMeanwhile } from '@/saving/change-once'
import { goodService } from '@/services/good'

const protectedFields = '商品来源\n商品来源方\n买手\n成本价\n库存数量'
const onShelfNote = '商品将变为已上架状态，此状态下可进行预订、销售等销售业务'
const offShelfNote = '商品将变为待上架状态，此状态下无法进行预订、销售等销售业务'

/** The changes that need no page of their own. One runs at a time, its question included. */
export function useGoodChanges(good: () => WholeGood, busy: Lock) {
  /** Something was saved, and the item hasn't loaded again since. */
  const saved = ref(false)
  /** Lists renew the item's row and stay where they are. */
  const change = (
    title: string,
    message: string,
    send: typeof goodService.setGoodLockStatus,
    status: number,
    item: { status: number } | { lockStatus: number },
  ) => {
    const renewed = () => {
      saved.value = true
      return { type: 'update-good' as const, detail: { id: good().id, item, more: true } }
    }
    const question = { title, message }
    return useSave({ question, send: () => send({ ids: [good().id], status }, renewed), stays: true }, busy).save
  }
  const lock = (title: string, effect: string, lockStatus: number) =>
    change(title, `${effect}\n${protectedFields}`, goodService.setGoodLockStatus, lockStatus, { lockStatus })
  const load = () => goodService.getGoodBaseDetail({ id: good().id })
  /** Taking in what is in transit would end its way: not that on which a colleague has just sent it. */
  const sendUnlessMoved =
    (...sent: Parameters<typeof goodService.setGoodPutawayStatus>) =>
    (current: ProductDetails) => {
      const { details } = good()
      const isOnSameWay = (['whName', 'logisticsId'] as const).every((key) => current[key] === details[key])
      return isInTransit(current) && !(isInTransit(details) && isOnSameWay)
        ? changedMeanwhile('good', '该商品刚刚已移库在途，请到货后再操作')
        : goodService.setGoodPutawayStatus(...sent)
    }
  /** Puts the item on the shelf or takes it off, which also takes in what is in transit. */
  const shelve: typeof goodService.setGoodPutawayStatus = (...sent) =>
    changeOnce({
      kind: 'good',
      load,
      isDone: () => false,
      send: sendUnlessMoved(...sent),
    })
  const move = (title: string, effect: string, status: number, send = shelve) =>
    change(title, effect, send, status, { status })
  /**
   * Takes in an item that was in transit. If a colleague was faster, it stays on the shelf where he has put it; if he has
   * sent it back to its provider, the server says so.
   */
  const takeIn: typeof goodService.setGoodPutawayStatus = (...sent) =>
    changeOnce({
      kind: 'good',
      load,
      isDone: (current) => !isInTransit(current) && !isOffShelf(current),
      send: sendUnlessMoved(...sent),
    })

  return {
    saved,
    lock: lock('确认锁定？', '信息锁定后如下信息将不可修改', 1),
    unlock: lock('确认解锁？', '信息锁定后如下信息将可进行修改', 2),
    putOnShelf: move('确认上架？', onShelfNote, GoodStatusCode.ON_SHELF),
    takeOffShelf: move('取消上架？', offShelfNote, GoodStatusCode.WAITING),
    keepInStore: move('暂不上架？', offShelfNote, GoodStatusCode.WAITING, takeIn),
    remove: useSave(
      {
        question: {
          title: '确认删除',
          message: '商品删除后30日内可在回收站恢复。发生业务操作或财务已操作成本付款的商品不支持删除。',
          destructive: true,
        },
        send: () => goodService.deleteProduct({ id: good().id }, () => ({ type: 'remove', detail: { id: good().id } })),
        successText: '删除成功',
      },
      busy,
    ).save,
  }
}
