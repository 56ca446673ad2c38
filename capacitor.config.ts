import { phoneSettings } from './scripts/phoneSettings.ts'

const settings = phoneSettings()

/** Read by Capacitor's command line, which `npm run phone` fetches: it is no dependency, hence no type of its own. */
export default {
  appId: settings.APP_ID,
  appName: 'Quelmar',
  webDir: 'build/phone',
  server: {
    // A page served over HTTPS couldn't open the chat socket.
    androidScheme: 'http',
    errorPath: 'outdated.html',
  },
  android: { minWebViewVersion: 111 },
  plugins: {
    CapacitorHttp: { enabled: true },
    CapacitorWechat: { appId: settings.VITE_WECHAT_APP_ID, universalLink: settings.VITE_WECHAT_UNIVERSAL_LINK },
    LiveUpdate: { publicKey: settings.UPDATE_PUBLIC_KEY, readyTimeout: 10_000, autoBlockRolledBackBundles: true, autoDeleteBundles: true },
    Phone: { scheme: settings.APP_SCHEME },
    SplashScreen: { launchAutoHide: false },
    SystemBars: { style: 'LIGHT' },
  },
}
