import type { CapacitorConfig } from '@capacitor/cli'

/** The phone container. Its native projects are made by "npx cap add android" and "npx cap add ios". */
export default {
  appId: process.env.APP_ID ?? 'app.vornex.merchant',
  appName: 'Vornex',
  webDir: 'dist',
} satisfies CapacitorConfig
