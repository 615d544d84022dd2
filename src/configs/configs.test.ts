import 'fake-indexeddb/auto'
import { afterEach, describe, expect, test, vi } from 'vitest'
import { storage } from '@/device/storage'
import { system } from '@/device/system'
import * as shell from '@/shell'
import { VnxEnv, currentEnv, defaultEnv, getVnxEnv, isReviewLogin, setCurrentEnv } from '.'
import { changeEnvTap, testEnvironment } from './env-switch'

vi.mock('@/shell', () => ({ showModal: vi.fn(async () => false), showActionSheet: vi.fn(async () => undefined) }))
afterEach(() => setCurrentEnv(defaultEnv))

describe('servers', () => {
  afterEach(() => vi.unstubAllEnvs())

  test('each environment has its own addresses; what has none is the own origin', async () => {
    vi.stubEnv('VITE_SERVERS', '{"api/test":"https://test.example","dictionary/production":"https://words.example"}')
    vi.resetModules()
    const configs = await import('.')
    configs.setCurrentEnv(VnxEnv.test)
    expect([configs.getVnxEnv(), configs.getChatEnv().url]).toEqual([
      { env: 1, url: 'https://test.example' },
      'https://test.example',
    ])
    expect([configs.getCheckpriceEnv().url, configs.getDomainEnv().url]).toEqual([
      'http://localhost/price',
      'http://localhost/dictionary',
    ])
    configs.setCurrentEnv(VnxEnv.lumeaWeb)
    expect(configs.getDomainEnv().url).toBe('https://words.example')
  })

  test('each environment asks these servers', async () => {
    // merchant, web pages, official prices, market data, chat, resale pages, dictionary
    const table = {
      mock: 'api/pre web/production price/test market/pre api/production resale/production dictionary/production',
      test: 'api/test web/test price/test market/test api/test resale/test dictionary/test',
      ntest: 'api/dev web/test price/test market/test chat/test resale/production dictionary/test',
      production:
        'api/production web/production price/production market/production api/production resale/production dictionary/production',
      lumeaWeb: 'api/lumea web/production price/pre market/pre api/production resale/production dictionary/production',
      ue: 'api/ue web/production price/production price/production chat/test resale/production dictionary/production',
      stressTest: 'api/stress web/test price/test market/test chat/test resale/production dictionary/production',
    }
    const names = Object.values(table).flatMap((row) => row.split(' '))
    vi.stubEnv('VITE_SERVERS', JSON.stringify(Object.fromEntries(names.map((name) => [name, name]))))
    vi.resetModules()
    const configs = await import('.')
    const { getVnxEnv, getEmbedEnv, getCheckpriceEnv, getCheckMarketEnv, getChatEnv, getXyEnv, getDomainEnv } = configs
    const readers = [getVnxEnv, getEmbedEnv, getCheckpriceEnv, getCheckMarketEnv, getChatEnv, getXyEnv, getDomainEnv]
    const rows = Object.entries(configs.VnxEnv).map(([name, env]) => {
      configs.setCurrentEnv(env)
      return [name, readers.map((read) => read().url).join(' ')]
    })
    expect(Object.fromEntries(rows)).toEqual(table)
  })

  test('a stored environment is taken, 0 included, and nonsense is not', () => {
    setCurrentEnv(0)
    expect(getVnxEnv().env).toBe(VnxEnv.mock)
    for (const nonsense of ['1', 7, null, undefined]) setCurrentEnv(nonsense)
    expect(currentEnv.value).toBe(VnxEnv.mock)
  })
})

test('an empty review login matches nobody', () => {
  expect([
    isReviewLogin('', ''),
    isReviewLogin(undefined, ''),
    isReviewLogin('a', 'b'),
    isReviewLogin('a', 'a'),
  ]).toEqual([false, false, false, true])
})

describe('the hidden switch', () => {
  afterEach(() => void vi.resetAllMocks())
  const tap = async (count: number) => {
    for (let i = 0; i < count; i++) await changeEnvTap()
  }

  test('opens at the 30th tap, and after a pause needs 30 again', async () => {
    vi.useFakeTimers()
    await tap(29)
    vi.advanceTimersByTime(3000)
    await tap(29)
    expect(shell.showModal).not.toHaveBeenCalled()
    vi.advanceTimersByTime(2999)
    await tap(1)
    expect(shell.showModal).toHaveBeenCalledWith({
      title: '提示',
      content: '当前环境为production环境，是否确认切换环境？',
    })
    expect(shell.showActionSheet).not.toHaveBeenCalled()
    vi.useRealTimers()
  })

  test('a choice holds at once, is kept and shown; Android is told to restart', async () => {
    vi.mocked(shell.showModal).mockResolvedValue(true)
    vi.mocked(shell.showActionSheet).mockResolvedValue(1)
    system.platform = 'android'
    expect(testEnvironment()).toBe('')
    await tap(30)
    expect(getVnxEnv().env).toBe(VnxEnv.mock)
    expect(testEnvironment()).toBe('pre环境')
    expect(await storage.getStorage('VNX_ENV')).toBe(VnxEnv.mock)
    expect(shell.showModal).toHaveBeenLastCalledWith(expect.objectContaining({ showCancel: false }))
  })
})
