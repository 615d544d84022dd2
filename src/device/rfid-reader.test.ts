/*
 * Drives the reader that `rfidReaderOf` makes with a recording plug-in and simulated key presses.
 * `plugin` notes the names of the called steps in `calls`, so that their order can be compared,
 * and `press` sends a `keyup` to the event target that is stubbed as `document`.
 */
import { registerPlugin } from '@capacitor/core'
import { beforeEach, expect, test, vi } from 'vitest'
import { type RfidReaderPlugin, rfidReaderOf } from './rfid-reader'

const keys = new EventTarget()
beforeEach(() => void vi.stubGlobal('document', keys))
const reports = () => ({ read: vi.fn(), failed: vi.fn(), pulled: vi.fn() })
const press = (key: string) => keys.dispatchEvent(Object.assign(new Event('keyup'), { key }))

function plugin() {
  const calls: string[] = []
  const call = (name: string) => async () => void calls.push(name)
  const addListener = async () => ({ remove: call('remove') })
  return {
    calls,
    plugin: {
      overScan: call('overScan'),
      initUHF: call('initUHF'),
      readTag: call('readTag'),
      stopInventory: call('stopInventory'),
      addListener,
    } satisfies RfidReaderPlugin,
  }
}

test('a reader whose plug-in is missing says so, each time', async () => {
  const reader = rfidReaderOf(registerPlugin<RfidReaderPlugin>('Missing'), 0)
  // One reader does all three jobs, so an earlier failure mustn't hide the later ones. `start` and
  // `close` are passed without their object and have to work without `this`.
  for (const job of [() => reader.open(reports()), reader.start, reader.close])
    await expect(job()).rejects.toMatchObject({ code: 'UNIMPLEMENTED' })
})

test('left while it starts, it ends all the same, and before the next one begins', async () => {
  const { calls, plugin: own } = plugin()
  const reader = rfidReaderOf(own, 5)
  await Promise.all([reader.open(reports()), reader.close(), reader.open(reports())])
  // The first `open` makes the first two calls, `close` the next four and the second `open` the
  // last two, though all three were started at once.
  expect(calls).toEqual(['overScan', 'initUHF', 'remove', 'remove', 'stopInventory', 'overScan', 'overScan', 'initUHF'])
  // `start` follows `close` here and must add no call after the `overScan` that ends the closing.
  await Promise.all([reader.close(), reader.start()])
  expect(calls.at(-1)).toBe('overScan')
})

test('only the trigger counts, until the reader is closed', async () => {
  const reader = rfidReaderOf(plugin().plugin, 0)
  const { pulled, ...others } = reports()
  await reader.open({ pulled, ...others })
  for (const key of ['Unidentified', 'F9', 'f', 'Enter', 'AudioVolumeUp']) press(key)
  // Two of the five keys count as the trigger.
  expect(pulled).toHaveBeenCalledTimes(2)
  await reader.close()
  press('F9')
  expect(pulled).toHaveBeenCalledTimes(2)
})
