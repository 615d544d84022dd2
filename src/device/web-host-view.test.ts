import { expect, test, vi } from 'vitest'
import { openWebView } from './web-host-view'

const plugin = vi.hoisted(() => ({
  ids: [] as string[],
  hear: [] as ((event: object) => void)[],
  run: vi.fn(async (_: { script: string }) => {}),
}))
vi.mock('@capacitor/core', () => ({
  registerPlugin: () => ({
    open: async ({ id }: { id: string }) => void plugin.ids.push(id),
    run: plugin.run,
    addListener: async (event: string, hear: () => void) => void (event === 'message' && plugin.hear.push(hear)),
  }),
}))
vi.stubGlobal('innerWidth', 375)
vi.stubGlobal('innerHeight', 812)

const place = { getBoundingClientRect: () => ({ top: 44, right: 375, bottom: 812, left: 0 }), classList: { add() {} } } as never

test('a call reaches the function of the page as the very text, and no page of another origin', () => {
  const host = openWebView(place, 'https://shop.example/', { message() {}, loaded() {}, failed() {} })
  const code = `7'"); alert(1)// \\ \u2028 </script>`
  host.call('setScanQRResult', code, 'https://shop.example')
  const { script } = plugin.run.mock.lastCall![0]
  const setScanQRResult = vi.fn()
  const runAt = (origin: string) => new Function('location', 'setScanQRResult', script)({ origin }, setScanQRResult)
  runAt('https://evil.test')
  expect(setScanQRResult).not.toHaveBeenCalled()
  runAt('https://shop.example')
  expect(setScanQRResult).toHaveBeenCalledExactlyOnceWith(code)
})

test('each page hears its own messages', () => {
  const heard: unknown[] = []
  for (const name of ['a', 'b']) openWebView(place, 'https://shop.example/', { message: (data, origin) => heard.push([name, data, origin]), loaded() {}, failed() {} })
  for (const hear of plugin.hear) hear({ id: plugin.ids.at(-1), data: [{ event: 'Pop' }], origin: 'https://evil.test' })
  expect(heard).toEqual([['b', [{ event: 'Pop' }], 'https://evil.test']])
})
