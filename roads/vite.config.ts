// Builds the pages for those roads that need an app of their own, and for the sweep, which reads Vue's warnings.
import { fileURLToPath } from 'node:url'
import { mergeConfig } from 'vite'
import base from '../vite.config.ts'

export default mergeConfig(
  {
    ...base,
    plugins: base.plugins!.filter((plugin) => !plugin || !('name' in plugin) || plugin.name !== 'page-bundles'),
  },
  {
    define: {
      'import.meta.env.VITE_OWN_HOSTS': '"own.localhost"',
      'import.meta.env.VITE_FILES_URL': '"http://files.own.localhost"',
    },
    resolve: {
      alias: [{ find: '@/hooks/edited', replacement: fileURLToPath(new URL('sweep/edited.ts', import.meta.url)) }],
    },
    build: {
      copyPublicDir: false,
      emptyOutDir: false,
      minify: false,
      rolldownOptions: {
        input: ['pictures', 'shell', 'sweep', 'web-page'].map((name) => `roads/${name}/index.html`),
        output: { codeSplitting: true },
      },
    },
  },
)
