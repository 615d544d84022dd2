/*
 * Tests the editor of label templates, opened on an existing template with replaced requests. The
 * cases cover which contents belong to a label size, what a change of printer does to the size,
 * and how edits are merged with those of a colleague. The edit helper starts the pages and returns
 * the spy on the save request, whose last call is then compared.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { startPages, tap } from '@/components/testing'
import { LabelIds, type LabelTemplate } from '@/models/print'
import Confirm from '@/pages/modal/confirm.vue'
import SimplePicker from '@/pages/modal/simple-picker.vue'
import { printService } from '@/services/print'
import { ok } from '@/services/testing'
import { openPage } from '@/shell'
import { useAppStore } from '@/store/app'
import EditorPage from './print-createPrint.vue'

const content = (contentId: string, contentName: string = contentId) => ({ contentId, contentName, defaultValue: '样' })
/**
 * Sizes belong to a printer through printType: one for Wi-Fi and two for Bluetooth. The first list
 * of contents serves the ordinary sizes, the second the jewelry label.
 */
const options = {
  shopGoodNoStatus: 1,
  printTypeList: [
    { typeId: '1', typeName: '蓝牙' },
    { typeId: '2', typeName: 'Wi-Fi' },
  ],
  sizeList: [
    { sizeId: '10', sizeName: '29x不限', printType: 2 },
    { sizeId: '11', sizeName: '40x60', printType: 1 },
    { sizeId: LabelIds.jewelry, sizeName: '珠宝标签', printType: 1 },
  ],
  contentList1: [
    content(LabelIds.merchantName, '商户'),
    content('品牌'),
    content(LabelIds.productNo, '编号'),
    content(LabelIds.shopProductNo, '货编'),
  ],
  contentList2: [
    content('材质'),
    content(LabelIds.jewelryProductNo, '编号'),
    content(LabelIds.jewelryShopProductNo, '货编'),
  ],
}
/** Chosen in the order of the taps, for labels of both kinds. */
const template: LabelTemplate = {
  id: '5',
  templateName: '吊牌',
  printerType: 1,
  sizeChartId: '11',
  sizeChartName: '40x60',
  fitType: [{ id: '7', name: '珠宝' }],
  showCodeMode: 2,
  templateStatus: 2,
  printContents: [
    LabelIds.shopProductNo,
    LabelIds.productNo,
    '品牌',
    LabelIds.merchantName,
    LabelIds.jewelryProductNo,
    '材质',
    LabelIds.jewelryShopProductNo,
  ].map((id) => ({ id })),
}
/**
 * Looks only in the page on top, since covered pages may hold the same text. The trimmed text must
 * match entirely, and undefined means that there is no such element.
 */
const find = (selector: string, text: string) =>
  [...document.querySelectorAll<HTMLElement>(`.on-top ${selector}`)].find((one) => one.textContent!.trim() === text)
/**
 * All white space is removed, so the expected text doesn't depend on the layout.
 */
const preview = () => document.querySelector('.on-top .label-preview')!.textContent!.replace(/\s/g, '')

beforeEach(() => {
  // The saved fitType carries an empty children list that the template lacks but these categories
  // have.
  useAppStore().category = [
    { id: '1', name: '箱包', children: [] },
    { id: '7', name: '珠宝', children: [] },
  ]
})
/**
 * Other options can be passed in, for a shop without numbers of its own or with more sizes.
 */
async function edit(given = options) {
  vi.spyOn(printService, 'loadPrintModeInfo').mockResolvedValue(ok(given))
  vi.spyOn(printService, 'loadPrintDetailInfo').mockResolvedValue(ok(template))
  // Calls are cleared because the tests share this spy. The answer is a failure, and the first
  // test goes on editing and saving the same page after it.
  const save = vi.spyOn(printService, 'editPrintMode').mockClear().mockResolvedValue({ code: 500, msg: '', data: null })
  await startPages({
    home: { render: () => null },
    'pages/setting/print/print-createPrint': EditorPage,
    'pages/modal/simple-picker': SimplePicker,
    'pages/modal/confirm': Confirm,
  })
  await openPage('pages/setting/print/print-createPrint', { item: template })
  await vi.waitFor(() => expect(find('button', '保存配置')).toBeDefined())
  return save
}

// The template holds contents of both lists, in the order of the taps. Only those of the current
// size may be shown and saved, so four ids go out for 40x60 and three for the jewelry label.
test('each size of label shows and saves its own contents, in the order of the server', async () => {
  const save = await edit()
  const form = {
    id: '5',
    templateName: '吊牌',
    printerType: '1',
    sizeChartId: '11',
    templateStatus: 2,
    showCodeMode: 2,
    fitType: [{ id: '7', name: '珠宝', children: [] }],
  }
  // The merchant comes first and the shop's number last, as in contentList1, although the template
  // names them the other way round.
  expect(preview()).toBe('测试商户品牌:样5635412554213211')
  await tap('保存配置')
  await vi.waitFor(() =>
    expect(save).toHaveBeenLastCalledWith({
      ...form,
      printContents: [LabelIds.merchantName, '品牌', LabelIds.productNo, LabelIds.shopProductNo],
    }),
  )

  await tap('40x60')
  await tap('珠宝标签')
  await vi.waitFor(() => expect(preview()).toBe('材质:样5421321156354125'))
  await tap('保存配置')
  await vi.waitFor(() =>
    expect(save).toHaveBeenLastCalledWith({
      ...form,
      sizeChartId: LabelIds.jewelry,
      printContents: ['材质', LabelIds.jewelryProductNo, LabelIds.jewelryShopProductNo],
    }),
  )
})

// Wi-Fi has a single size, so 10 takes the place of 11 and its button is disabled, there being
// nothing to choose. With shopGoodNoStatus 2 the code mode is neither offered nor sent, even
// though the template has one.
test('another printer brings its first size, and shops without numbers of their own have no code mode', async () => {
  const save = await edit({ ...options, shopGoodNoStatus: 2 })
  expect(find('button', '优先店铺货编')).toBeUndefined()
  await tap('蓝牙')
  await tap('Wi-Fi')
  await vi.waitFor(() => expect(find('button', '29x不限')).toHaveProperty('disabled', true))
  await tap('保存配置')
  await vi.waitFor(() => expect(save).toHaveBeenCalledOnce())
  expect(save.mock.lastCall![0]).toMatchObject({ printerType: '2', sizeChartId: '10' })
  expect(save.mock.lastCall![0]).not.toHaveProperty('showCodeMode')
})

// Three states meet here: the template as loaded, the user's edits, and the colleague's version.
// Name and size were changed by both and have to be decided, while the category was changed by the
// colleague alone.
test('where a colleague has changed the same the user decides, and reads no ids', async () => {
  // A third Bluetooth size is needed so that the user's choice differs from both the loaded size
  // and the colleague's.
  const sizeList = [...options.sizeList, { sizeId: '12', sizeName: '50x80', printType: 1 }]
  const save = await edit({ ...options, sizeList })
  const name = document.querySelector<HTMLInputElement>('.on-top input')!
  name.value = '小吊牌'
  // Setting the value in code fires no event, so the input event is sent by hand for the page to
  // notice the new name.
  name.dispatchEvent(new Event('input'))
  await tap('40x60')
  await tap('50x80')
  const now = {
    ...template,
    templateName: '大吊牌',
    sizeChartId: LabelIds.jewelry,
    fitType: [{ id: '1', name: '箱包' }],
  }
  // The answer changes only after the page has loaded, so the colleague's version can be noticed
  // only by reading the template again when saving.
  vi.mocked(printService.loadPrintDetailInfo).mockResolvedValue(ok(now))
  await tap('保存配置')
  await vi.waitFor(() =>
    expect(document.querySelector('.on-top')!.textContent).toMatch(/名称\s*对方：大吊牌\s*您：小吊牌\s*标签纸尺寸/),
  )
  await tap('保留对方的')
  await vi.waitFor(() => expect(save).toHaveBeenCalledOnce())
  // Keeping the other side's values applies to both disputed fields, and the colleague's category
  // comes along without a question.
  expect(save.mock.lastCall![0]).toMatchObject({
    templateName: '大吊牌',
    sizeChartId: LabelIds.jewelry,
    fitType: [{ id: '1' }],
  })
})
