/*
 * Keeps one quality record per item and merges the results of appraisal, maintenance and
 * inspection into it. A finished appraisal creates the record; maintenance and inspection only add
 * to an existing one. Each step changes its own fields and then goes through `note`, which sets
 * the update time and puts an entry at the front of the log.
 */
import type { Flaw, QualityForm } from '@/models/authenticate'
import { optionName } from '../constants/dictionaries.ts'
import { stamp } from '../utils/time.ts'
import { type Context, refuse } from './context.ts'
import type { Good } from './goods.ts'
import type { ServiceItem, ServiceOrder } from './services.ts'

/** The results of appraisal, maintenance and inspection of an item. They begin with the first finished appraisal. */
export interface Quality {
  id: string
  accessory: string[]
  appraisalRemark: string
  maintainId?: string
  maintainRemark: string
  flaws: Flaw[]
  remark: string
  inspectorId?: string
  time?: string
  updateTime: string
  log: { title: string; time: string; operator: string; content: string }[]
}
const note = ({ user }: Context, quality: Quality, title: string, content = '') => {
  quality.updateTime = stamp()
  quality.log.unshift({ title, content, time: quality.updateTime, operator: user.userName })
}

/** Takes over the results of a finished order. */
export function noteQuality(
  context: Context,
  good: Good,
  { kind, id }: ServiceOrder,
  { accessory, remark }: ServiceItem,
) {
  if (kind === 'appraisal') {
    // A repeated appraisal keeps the flaws, inspection and log, and replaces only the accessories
    // and the appraisal remark.
    good.quality ??= {
      id: context.world.newId('quality'),
      accessory: [],
      appraisalRemark: '',
      maintainRemark: '',
      flaws: [],
      remark: '',
      updateTime: '',
      log: [],
    }
    Object.assign(good.quality, {
      accessory: accessory.map((one) => optionName('Accessory', one)).filter(Boolean),
      appraisalRemark: remark,
    })
    note(context, good.quality, '完成鉴定', remark)
  } else if (good.quality) {
    // Maintenance of an item without a record leaves no trace here.
    Object.assign(good.quality, { maintainId: id, maintainRemark: remark })
    note(context, good.quality, '完成养护', remark)
  }
}

/** Saves an inspection. A flaw is removed if it was sent with the value 0. */
export function inspect(
  context: Context,
  good: Good,
  { qualityOrderContents, remark = '', isAsyncRemark }: QualityForm,
) {
  const quality = good.quality ?? refuse('鉴定完成后开始质检')
  // Must be read before `time` is set below, or a first inspection would be logged as an edit.
  const isNew = !quality.time
  // Flaws that the form doesn't mention stay: with A and B stored, sending B as '0' and C as '2'
  // leaves A and C.
  const others = quality.flaws.filter(
    ({ dictCode }) => !qualityOrderContents.some((flaw) => flaw.dictCode === dictCode),
  )
  quality.flaws = [
    ...others,
    ...qualityOrderContents.filter(({ value }) => value !== '0').map(({ isChanged: _, ...flaw }) => flaw),
  ]
  Object.assign(quality, { remark, inspectorId: context.user.userId, time: stamp() })
  // An empty remark clears the one of the record but never the item's memo.
  if (isAsyncRemark === 1 && remark) good.memo = remark
  note(
    context,
    quality,
    isNew ? '新增质检' : '编辑质检',
    quality.flaws.map(({ name }) => name.trim()).join('、') || '无瑕疵',
  )
}
