import { beforeEach, expect, test, vi } from 'vitest'
import { labelPrinterOf } from '@/device/label-printer'
import { LabelPrinterWeb } from '@/device/label-printer.web'
import { testRoom } from '@/device/testing'
import type { LabelTemplate } from '@/models/print'
import { printService } from '@/services/print'
import { openForAnswer } from '@/shell'
import type { OwnPages } from '@/shell/testing'
import { system } from '@/shell/system'
import { createLabelPrintJob } from './print-job'

vi.mock('@/device/awake', () => ({ keepAwake: vi.fn(), allowSleep: vi.fn() }))
vi.mock('@/shell', async (original) => ({ ...(await original<object>()), openForAnswer: vi.fn() }))

const template = { id: '9', sizeChartName: '40x60' } as LabelTemplate
const goods = (count: number) => Array.from({ length: count }, (_, at) => ({ id: String(at) }))
const from = (first: number, end: number) => Array.from({ length: end - first }, (_, at) => `${first + at}`)

/** The server draws an item's number and its price on the label. */
let price = ''
const askForPictures = vi.spyOn(printService, 'batchGetPrintImage')
beforeEach(() => {
  price = ''
  vi.clearAllMocks()
  askForPictures.mockImplementation(async (labels) => ({
    code: 200,
    msg: '',
    data: labels.map(({ productId }) => ({ imageUrl: `data:,${productId}${price}` })),
  }))
})

async function setUp({ paper = Infinity } = {}) {
  const room = testRoom(paper)
  const plugin = new LabelPrinterWeb(5, room)
  const finished = vi.fn()
  const { job, ...actions } = createLabelPrintJob(finished, labelPrinterOf(plugin))
  await actions.open()
  return {
    plugin,
    room,
    job,
    finished,
    ...actions,
    printed: () => room.labels,
    becomes: (state: string) => vi.waitFor(() => expect(job.state).toBe(state), 5000),
  }
}

test('25 labels: out of paper after twelve, it goes on with the last one that was printed', async () => {
  const { plugin, job, finished, start, retry, printed, becomes } = await setUp({ paper: 12 })
  const startJob = vi.spyOn(plugin, 'startJob')
  void start(goods(25), template)
  await becomes('failed')
  expect(job.errMsg).toBe('缺纸')
  expect(finished).not.toHaveBeenCalled()
  void retry()
  await becomes('finished')
  expect(printed()).toEqual([...from(0, 12), ...from(11, 25)])
  expect(startJob.mock.calls.map(([{ totalCount }]) => totalCount)).toEqual([25, 14])
  expect(askForPictures.mock.calls.map(([labels]) => labels.length)).toEqual([10, 10, 5])
  expect(finished).toHaveBeenCalledOnce()
})

test('stopped half-way nothing more is sent; a new start begins with the first label, at the present price', async () => {
  const { plugin, room, job, start, stop, printed, becomes } = await setUp()
  void start(goods(15), template)
  await vi.waitFor(() => expect(printed().length).toBeGreaterThan(3))
  const stopped = stop()
  const send = vi.spyOn(plugin, 'printData')
  await stopped
  expect(job.state).toBe('idle')
  expect(send).not.toHaveBeenCalled()

  room.labels.length = 0
  price = '-cheaper'
  void start(goods(15), template)
  await becomes('finished')
  expect(printed()).toEqual(from(0, 15).map((label) => label + price))
})

const refused = { code: 1 }
test.each<[string, (plugin: LabelPrinterWeb) => unknown]>([
  ['打印机连接失败', (plugin) => vi.spyOn(plugin, 'openPrinterByDevice').mockResolvedValueOnce(refused)],
  ['设置打印任务失败', (plugin) => vi.spyOn(plugin, 'startJob').mockResolvedValueOnce(refused)],
  ['打印失败', (plugin) => vi.spyOn(plugin, 'printData').mockResolvedValueOnce(refused)],
  ['标签图片加载失败', () => askForPictures.mockResolvedValueOnce({ code: 500, msg: '', data: [] })],
  [
    '标签图片加载失败',
    () =>
      askForPictures.mockResolvedValueOnce({
        code: 200,
        msg: '',
        data: from(1, 3).map((at) => ({ imageUrl: `data:,${at}` })), // none for the first item
      }),
  ],
  [
    '标签图片加载失败',
    () =>
      askForPictures.mockResolvedValueOnce({
        code: 200,
        msg: '',
        data: from(0, 3).map((at) => ({ imageUrl: at === '1' ? 'data:x' : `data:,${at}` })),
      }),
  ],
])('%s: says so, and "重试" prints every label', async (message, spoil) => {
  vi.spyOn(console, 'error').mockReturnValueOnce()
  const { plugin, job, start, retry, printed, becomes } = await setUp()
  const connected = vi.spyOn(plugin, 'isConnected').mockResolvedValue({ value: 0 })
  vi.spyOn(plugin, 'openPrinterByDevice').mockImplementation(async () => {
    connected.mockRestore()
    return { code: 0 }
  })
  vi.mocked(openForAnswer as OwnPages['openForAnswer']).mockResolvedValue({ name: 'B3S', address: '1' })
  spoil(plugin)
  void start(goods(3), template)
  await becomes('failed')
  expect(job.errMsg).toBe(message)
  void retry()
  await becomes('finished')
  expect([...new Set(printed())]).toEqual(from(0, 3))
  expect(openForAnswer).toHaveBeenCalledOnce()
})

test("without a printer nothing starts; a phone that can't have one says so", async () => {
  vi.spyOn(console, 'error').mockReturnValueOnce()
  const { plugin, job, start } = await setUp()
  vi.spyOn(plugin, 'isConnected').mockResolvedValue({ value: 0 })
  vi.mocked(openForAnswer as OwnPages['openForAnswer']).mockResolvedValue(undefined)
  await start(goods(3), template)
  vi.spyOn(plugin, 'isConnected').mockRejectedValue({ code: 'UNIMPLEMENTED' })
  await start(goods(3), template)
  expect([job.state, askForPictures.mock.calls, system.toast]).toEqual(['idle', [], '当前设备不支持标签打印机'])
})

test('a picture that is late is waited for', async () => {
  const { job, start, printed, becomes } = await setUp()
  let answer = () => {}
  askForPictures.mockReturnValueOnce(
    new Promise((done) => (answer = () => done({ code: 200, msg: '', data: [{ imageUrl: 'data:,0' }] }))),
  )
  void start(goods(1), template)
  await new Promise((done) => setTimeout(done, 300))
  expect(job.state).toBe('printing')
  answer()
  await becomes('finished')
  expect(printed()).toEqual(['0'])
})

test('what a cancelled job still reports skips no label and stops no other job', async () => {
  const { plugin, start, retry, printed, becomes } = await setUp({ paper: 2 })
  void start(goods(8), template)
  await becomes('failed')
  void retry()
  await becomes('printing')
  plugin['printed']({ count: 7 })
  plugin['failed']({ code: 23 })
  await becomes('finished')
  expect(printed()).toEqual([...from(0, 2), ...from(1, 8)])
})
