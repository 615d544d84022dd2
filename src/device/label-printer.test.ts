import { registerPlugin } from '@capacitor/core'
import { expect, test, vi } from 'vitest'
import { type LabelPrinterPlugin, labelPrinter, labelPrinterOf } from './label-printer'
import { LabelPrinterWeb } from './label-printer.web'
import { storage } from './storage'
import { testRoom } from './testing'

test('development has a stand-in; elsewhere a printer without its plug-in says that it is missing', async () => {
  vi.spyOn(globalThis, 'fetch').mockResolvedValue(Response.json({ connected: 'B3S' }))
  expect(await labelPrinter.isConnected()).toBe(true)
  await expect(labelPrinterOf(registerPlugin<LabelPrinterPlugin>('Missing')).isConnected()).rejects.toMatchObject({
    code: 'UNIMPLEMENTED',
  })
})

test("labels that are drawn at once don't mix, whichever step of one fails", async () => {
  const plugin = new LabelPrinterWeb(5, testRoom())
  const { draw } = labelPrinterOf(plugin)
  // Only the first drawing fails, after its board has been set up; the queue has to go on with "b"
  // on an empty board.
  vi.spyOn(plugin, 'drawLabelImage').mockRejectedValueOnce(new Error('no picture'))
  const board = { width: 40, height: 60, rotate: 0 } as const
  const labels = await Promise.allSettled(['a', 'b', 'c'].map((image) => draw(image, board)))
  expect(labels.map((label) => label.status === 'fulfilled' && JSON.parse(label.value).picture)).toEqual([
    false,
    'b',
    'c',
  ])
})

test('the chosen printer prints, though another is connected; one that is connected already is left alone', async () => {
  vi.spyOn(storage, 'setStorage').mockResolvedValue()
  const plugin = new LabelPrinterWeb(5, testRoom())
  const connects = vi.spyOn(plugin, 'openPrinterByDevice').mockResolvedValue({ code: 0 })
  const { ensureConnected } = labelPrinterOf(plugin)
  const [here, there] = ['1', '2'].map((address) => ({ name: 'B3S', address }))
  // The first call passes because some printer is connected. The next connects "1", its repetition
  // does nothing, "there" connects "2", and the last accepts what is connected: two connections.
  for (const device of [undefined, here, here, there, undefined]) await ensureConnected(device)
  expect(connects.mock.calls.map(([{ address }]) => address)).toEqual(['1', '2'])
  // Now nothing is connected, so even the printer that was connected last is connected again.
  vi.spyOn(plugin, 'isConnected').mockResolvedValue({ value: 0 })
  await ensureConnected(there)
  expect(connects).toHaveBeenCalledTimes(3)
  await expect(ensureConnected()).rejects.toThrow('no printer')
})
