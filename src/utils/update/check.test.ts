import 'fake-indexeddb/auto'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { version as installed } from '@/configs/version'
import { openPage } from '@/shell'
import { checkUpdate } from './check'
import { updateWidget } from './install'

const build = vi.hoisted(() => ({ updateKey: '' }))
vi.mock('@/configs/update', () => build)
vi.mock('@/device/container', () => ({ inContainer: () => true }))
vi.mock('@/device/server-call', () => ({
  callServer: async () => ({ status: 200, body: JSON.stringify({ code: 200, data: record }) }),
}))
vi.mock('@/shell', async (original) => ({ ...(await original<object>()), openPage: vi.fn() }))
vi.mock('../toast', () => ({ showToast: vi.fn(), hideToast: vi.fn() }))
vi.mock('./install', () => ({ updateWidget: vi.fn() }))

let record: object
beforeEach(() => void vi.clearAllMocks())
afterEach(() => void (build.updateKey = ''))

const FORCED = 'pages/modal/forceupdate-modal'
const STORE = 'pages/modal/confirm'
const PACKAGE = 'pages/modal/update-modal'

test.for([
  // key, way,  by hand, opens, and with `true` the installed build is below the lowest that is allowed
  ['key', 1, false, PACKAGE],
  ['key', 2, true, PACKAGE],
  ['key', 3, false, 'download'],
  ['key', 3, false, 'download', true],
  ['key', 2, false, PACKAGE, true],
  ['', 1, false, FORCED],
  ['', 1, true, FORCED],
  ['', 2, true, STORE],
  ['', 2, false, undefined],
  ['', 3, false, undefined],
  ['', 3, false, undefined, true],
] as const)(
  'a package for a build with the key "%s", way %i, by hand: %s -> %s, too low: %s',
  async ([key, updateWay, manual, opened, isLow]) => {
    build.updateKey = key
    const version = `${installed.name}-${installed.code + 1}`
    record = { version, updateWay, url: '/new.update', ...(isLow && { minVersion: version }) }
    await checkUpdate(manual)
    expect(vi.mocked(openPage).mock.calls.map(([path]) => path)).toEqual(opened?.startsWith('pages/') ? [opened] : [])
    expect(updateWidget).toHaveBeenCalledTimes(opened === 'download' ? 1 : 0)
  },
)
