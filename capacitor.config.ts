import type { CapacitorConfig } from '@capacitor/cli'

/** The phone container. What only its native projects can say stands in "android" and "ios". */
export default {
  appId: 'app.vornex.merchant',
  appName: 'Vornex',
  webDir: 'dist-phone',
  plugins: {
    // Dark signs on light bars, since the pages know no dark mode. They reach below the bars from the first moment.
    SystemBars: { style: 'LIGHT', initialViewportFitValueHint: 'cover' },
  },
} satisfies CapacitorConfig
