// Builds the pages that stand beside the app: those of some roads and the sweep's, which has Vue's warnings.
import { mergeConfig } from 'vite'
import base from '../vite.config.ts'

export default mergeConfig(
  {
    ...base,
    plugins: base.plugins!.filter((plugin) => !plugin || !('name' in plugin) || plugin.name !== 'page-bundles'),
  },
  {
    define: { 'import.meta.env.VITE_OWN_HOSTS': '"own.localhost"' },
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
