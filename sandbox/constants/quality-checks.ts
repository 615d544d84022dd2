import type { QualityCheck } from '@/models/authenticate'

const grades = [
  ['0', '无'],
  ['1', '轻微'],
  ['2', '明显'],
].map(([value, name]) => ({ value: value!, name: name! }))
const simple = [
  ['0', '无'],
  ['10', '有'],
].map(([value, name]) => ({ value: value!, name: name! }))
/** The checklist of an inspection. */
export const qualityChecks: QualityCheck[] = [
  { id: '801', name: '划痕', remark: '表面可见的划伤，轻微为一米外不可见', options: grades },
  { id: '802', name: '磨损', options: grades },
  { id: '803', name: '污渍', options: grades },
  { id: '804', name: '五金氧化', remark: '金属件变色或失去光泽', options: grades },
  { id: '805', name: '异味', options: simple },
  { id: '806', name: '维修痕迹', remark: '换过配件或补过色', options: simple },
]
