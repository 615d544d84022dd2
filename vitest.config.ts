import { playwright } from '@vitest/browser-playwright'
import { defineConfig, mergeConfig } from 'vitest/config'
import { BaseSequencer, type TestSpecification } from 'vitest/node'
import { launchOptions } from './tools/tests/browser.mjs'
import base from './vite.config.ts'

const browser = {
  enabled: true,
  headless: true,
  screenshotFailures: false,
  viewport: { width: 375, height: 812 },
  provider: playwright({ launchOptions: launchOptions(), contextOptions: { hasTouch: true } }),
  instances: [{ browser: 'chromium' as const }],
}
const inBrowser = 'src/{components,layout-components,pages}/**/*.test.ts'
// A slow machine is no fault: what a test waits for gives up when it hangs, and later, since it has several, the test.
const patience = 30_000
/** A test that has expected nothing fails: a loop may have had nothing to check. Roads also check by waiting for what they read. */
const requireAssertions = true

/** What says nothing about a fault: a browser draws the rest in its next frame, and a form notes which rows it has refused. */
const isHarmless = (log: string) => /^\[?(Error: )?ResizeObserver loop|^([\w-]+ invalid!(, )?)+$/.test(log.trim())

/** The longest files begin first. A machine that has not run them yet only knows their size, and those that go through all pages are short. */
class LongestFirst extends BaseSequencer {
  override async sort(files: TestSpecification[]) {
    const isLong = ({ moduleId }: TestSpecification) => /roads\/(sweep|webkit|week|second-week)\b/.test(moduleId)
    const sorted = await super.sort(files)
    return [...sorted.filter(isLong), ...sorted.filter((file) => !isLong(file))]
  }
}

export default mergeConfig(
  base,
  defineConfig({
    cacheDir: 'node_modules/.vite/tests', // the dev server may run beside the tests
    // Whatever is missing here makes the browser project reload in the middle of a test.
    optimizeDeps: {
      include: [
        'vue',
        '@capacitor/core',
        '@vue/test-utils',
        'big.js',
        'uqr',
        'virtua/vue',
        'modern-screenshot',
        'photoswipe',
        'cropperjs',
        '@capacitor/camera',
        '@capacitor/share',
        '@capacitor-community/keep-awake',
        '@capacitor-community/media',
        '@capacitor/clipboard',
        '@capacitor/screen-orientation',
        'capacitor-native-settings',
      ],
    },
    test: {
      testTimeout: 2 * patience,
      hookTimeout: 6 * patience,
      setupFiles: 'tools/tests/patience.ts',
      expect: { poll: { timeout: patience } },
      provide: { patience },
      // Each road keeps a browser and a worker busy, and all of them the server.
      maxWorkers: '75%',
      onConsoleLog: (log) => !isHarmless(log),
      sequence: { sequencer: LongestFirst },
      // They take turns.
      projects: [
        {
          extends: true,
          test: {
            name: 'unit',
            include: ['{src,sandbox,tools}/**/*.test.ts'],
            exclude: [inBrowser],
            environment: 'node',
            expect: { requireAssertions },
          },
        },
        {
          extends: true,
          test: {
            name: 'ui',
            include: [inBrowser],
            setupFiles: ['tools/tests/patience.ts', 'tools/tests/new-phone.ts'], // in place of those above
            browser,
            expect: { requireAssertions },
            sequence: { groupOrder: 1 },
          },
        },
        {
          extends: true,
          test: {
            name: 'roads',
            include: ['roads/**/*.test.ts'],
            environment: 'node',
            globalSetup: 'roads/setup.ts',
            testTimeout: 6 * patience,
            retry: 1, // a browser may hang on a busy machine; the report names what has passed the second time only
            isolate: false, // the files of a worker share its browser
            sequence: { groupOrder: 2 },
          },
        },
      ],
    },
  }),
)
