import { appendFileSync, readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import components from 'unplugin-vue-components/vite'
import { defineConfig } from 'vite'
import { sandbox } from './sandbox/plugin.ts'
import { lineBreaksAreNoBlanks } from './tools/build/line-breaks.ts'
import { oldestPhones } from './tools/build/oldest-phones.mjs'
import { oneStart } from './tools/build/one-start.ts'
import { pageBundles } from './tools/build/page-bundles.ts'
import { pageFiles } from './tools/build/page-files.ts'
import { phoneBuild } from './tools/build/phone-build.ts'
import { rpx } from './tools/build/rpx.ts'
import { securityPolicy } from './tools/build/security-policy.ts'
import { checkedSettings } from './tools/build/settings.ts'
import { ownDay } from './tools/tests/own-day.mjs'
import { untried } from './tools/tests/untried.mjs'

const bundles = pageBundles({
  early: ['start/read-ahead'],
  home: ['pages/tab-pages/home/index', 'store/feature-menu', 'store/services'],
  'sign-in': ['pages/login/index', 'pages/splash/splash'],
  work: ['pages/good/list/list', 'pages/good/detail/detail', 'pages/good/edit/edit'],
})

export default defineConfig({
  resolve: { alias: { '@': fileURLToPath(new URL('src', import.meta.url)) } },
  plugins: [
    checkedSettings(),
    pageFiles(),
    rpx(),
    vue({
      features: { optionsAPI: false }, // no component needs that part of Vue
      template: { transformAssetUrls: false, compilerOptions: { nodeTransforms: [lineBreaksAreNoBlanks] } }, // pictures have the addresses that stand there
    }),
    // A component's file has the name of its tag; the list of types for the templates is made by "npm run typecheck".
    components({
      globs: ['src/components/*/*.vue', 'src/layout-components/**/*.vue'],
      globsExclude: ['**/parts/*'],
      dts: 'src/components.d.ts',
    }),
    bundles.plugin,
    sandbox(),
    oneStart(),
    phoneBuild(),
    securityPolicy(),
    untried(),
    ownDay(),
    // What runs in a worker or was drawn into the code isn't seen by `build.license`.
    {
      name: 'more-licenses',
      apply: 'build',
      writeBundle: ({ dir }) => appendFileSync(`${dir}/licenses.md`, readFileSync('tools/build/licenses.md')),
    },
  ],
  // Every library is prepared at the start: one that is first met on a later page would reload the app there.
  optimizeDeps: { entries: ['index.html', 'src/**/*.{vue,worker.ts}'] },
  server: { host: '127.0.0.1', port: 5170 },
  preview: { host: '127.0.0.1', port: 5170 },
  build: {
    target: [`ios${oldestPhones.ios}`, `chrome${oldestPhones.chrome}`],
    chunkSizeWarningLimit: 600, // in kB; the largest is the library for charts, which comes with the first of them
    license: { fileName: 'licenses.md' }, // of all libraries in the app, which ask to be named with it
    // The start script names the files of all pages: short names, and no lists of what each page needs, keep it small.
    modulePreload: { polyfill: false, resolveDependencies: () => [] },
    rolldownOptions: {
      experimental: { chunkOptimization: { mergeCommonChunks: false } }, // else the start bundle joins the file that names all pages, and changes with each of them
      output: {
        chunkFileNames: 'a/[hash:7].js',
        assetFileNames: 'a/[hash:7][extname]',
        codeSplitting: {
          groups: [
            { debugName: 'early', name: bundles.early, priority: 2 },
            { debugName: 'start', name: bundles.start, tags: ['$initial'], priority: 1 },
            { debugName: 'bundles', name: bundles.name },
          ],
        },
      },
    },
  },
})
