import { afterEach, expect, test, vi } from 'vitest'
import { followTextSize } from './text-size'

afterEach(() => vi.unstubAllGlobals())

test.for([
  // phone, its text size, what the pages make of it
  ['an iPhone', 1, 1],
  ['an iPhone', 1.2, 1.2],
  ['an iPhone', 3, 1.4],
  ['an Android app', 0.85, 1],
  ['an Android app', 1.3, 1.3],
  ['an Android app', 2, 1.4],
] as const)('%s with texts of %d times the usual size shows them in %d', ([phone, chosen, shown]) => {
  const isApple = phone === 'an iPhone'
  /** What the web view does to every font size. */
  const zoom = isApple ? 1 : chosen
  const sizes: Record<string, number> = { '-apple-system-body': 17 * chosen, 'medium sans-serif': 16 }
  const probe = { style: { font: '' }, remove() {} }
  const styles: Record<string, number> = {}
  vi.stubGlobal('CSS', { supports: () => isApple })
  vi.stubGlobal('getComputedStyle', () => ({ fontSize: `${(sizes[probe.style.font] ?? 100) * zoom}px` }))
  vi.stubGlobal('document', {
    createElement: () => probe,
    body: { append() {} },
    documentElement: { style: { setProperty: (name: string, value: string) => (styles[name] = Number(value)) } },
  })
  followTextSize()
  expect(styles['--text-scale']).toBeCloseTo(shown)
  expect((styles['--text-scale']! / styles['--system-scale']!) * zoom).toBeCloseTo(shown)
})
