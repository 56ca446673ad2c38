import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { dirname, resolve } from 'node:path'
import vue from '@vitejs/plugin-vue'
import { normalizePath, type ConfigEnv, type IndexHtmlTransformContext, type Rollup } from 'vite'
import { defineConfig } from 'vitest/config'
import { backEnd } from './scripts/backEnd.ts'
import { phoneSettings } from './scripts/phoneSettings.ts'
import { settings } from './server/settings.ts'

const vantStyles = {
  name: 'vant-styles',
  // Node would have to load them in a test.
  apply: () => !process.env.VITEST,
  /** A control imported by name brings its styles along. */
  transform(code: string) {
    const styles = [...code.matchAll(/import \{([^}]+)\} from ['"]vant['"]/g)]
      .flatMap(([, names = '']) => names.split(','))
      .map(name => name.trim().replace(/ as .*/, ''))
      .filter(name => /^[A-Z]/.test(name))
      .map(name => name.replace(/(?!^)[A-Z]/g, '-$&').toLowerCase())
    return styles.length ? { code: `${styles.map(name => `import 'vant/es/${name}/style/index';`).join('')}${code}`, map: null } : undefined
  },
}

const iconFont = 'node_modules/.cache/vant-icon.woff2'

const vantIcons = {
  name: 'vant-icons',
  enforce: 'pre' as const,
  /** The controls' icon font stands inside their styles; as a file it is fetched by the few pages that show one of its icons. */
  transform(code: string, id: string) {
    if (!id.includes('vant/es/icon/index.css')) return undefined
    return code.replace(/url\("?data:font\/woff2;[^,]*,([^")]+)"?\)/, (_, font: string) => {
      mkdirSync(dirname(iconFont), { recursive: true })
      writeFileSync(iconFont, font, 'base64')
      return `url("${normalizePath(resolve(iconFont))}")`
    })
  },
}

const launchPicture = {
  name: 'launch-picture',
  /**
   * It waits for no second file: the first screen's styles come with it. Their link has a type that is never fetched, and
   * keeps the pages from bringing them again.
   */
  transformIndexHtml: (html: string, { bundle = {} }: IndexHtmlTransformContext) => html
    .replace('<!-- launch.svg -->', readFileSync('src/assets/launch.svg', 'utf8').trim())
    .replace(/<link (rel="stylesheet"[^>]*href="\/([^"]+)")>/, (_, link: string, file: string) =>
      `<style>${String((bundle[file] as Rollup.OutputAsset).source)}</style>\n    <link type="text/plain" ${link}>`),
}

const compiledEarly = {
  name: 'compiled-early',
  apply: (_: object, { isSsrBuild }: { isSsrBuild?: boolean }) => !isSsrBuild,
  /**
   * Chromium compiles all functions of such a file when it arrives, not at the tap that first opens the page. Only the very
   * first line counts, and a banner comes below what Vite puts there.
   */
  generateBundle: {
    order: 'post' as const,
    handler(_: object, bundle: Rollup.OutputBundle) {
      for (const file of Object.values(bundle)) if (file.type === 'chunk') file.code = `//# allFunctionsCalledOnLoad\n${file.code}`
    },
  },
}

const phone = {
  name: 'phone',
  apply: (_: object, { mode }: { mode: string }) => mode === 'phone',
  /** There `./media` is `media.phone.ts`, if that exists; `./media.ts` stays the browser's file. */
  config() {
    phoneSettings()
    return { publicDir: 'src/assets/phone', resolve: { extensions: ['.phone.ts', '.mjs', '.js', '.mts', '.ts', '.jsx', '.tsx', '.json'] } }
  },
  /** The pages need Chrome 111. Capacitor looks at that itself, but not on Huawei's phones: there the other page may not reach it. */
  transformIndexHtml: () => [{ tag: 'script', children: `if (/Chrome\\/(\\d\\d|10\\d|110)\\./.test(navigator.userAgent)) {
    Capacitor.nativePromise('SplashScreen', 'hide', {})
    location.replace('/outdated.html')
  }` }],
}

const codeLoader = normalizePath(resolve('src/platform/loadCode.ts'))

const ownCodeLoader = {
  name: 'own-code-loader',
  /** An app for phones has its code within itself. */
  apply: (_: object, { command, mode, isSsrBuild }: ConfigEnv) => command === 'build' && mode !== 'phone' && !isSsrBuild,
  config: () => ({
    resolve: { alias: { '\0vite/preload-helper.js': codeLoader } },
    build: { modulePreload: {
      // Vite doesn't name the file of a chunk that needs no other one.
      resolveDependencies: (file: string, others: string[], { hostType }: { hostType: string }) => others.length || hostType === 'html' ? others : [file],
    } },
  }),
  generateBundle(this: Rollup.PluginContext) {
    if (!this.getModuleInfo(codeLoader)) this.error(`Vite calls its loader by another name now: ${codeLoader} is not used`)
  },
}

const setupFiles = './tests/support/cleanUp.ts'

export default defineConfig({
  plugins: [vue({ features: { optionsAPI: false } }), vantStyles, vantIcons, launchPicture, compiledEarly, phone, ownCodeLoader, backEnd()],
  envPrefix: ['VITE_', 'OPERATOR_'],
  build: {
    outDir: 'build/app',
    modulePreload: { polyfill: false },
    rollupOptions: {
      checks: { bundlerTimings: false }, // a slow machine is no fault
      // On a slow network a dozen small files take longer than one of their size: what many pages share travels together.
      output: { codeSplitting: { groups: [
        { name: 'index', tags: ['$initial'], priority: 1 }, // the first screen, without what it doesn't need
        { name: 'controls', test: /vant.es/, minShareCount: 3 },
        { name: 'blocks', minShareCount: 4 },
      ] } },
    },
  },
  test: {
    silent: 'passed-only',
    // These end what hangs: on a small or busy machine all else may take its time.
    testTimeout: 180_000,
    hookTimeout: 180_000,
    expect: { poll: { timeout: 30_000 } },
    sequence: { shuffle: { tests: true } },
    projects: [
      { extends: true, test: { name: 'app', include: ['src/**/*.test.ts'], environment: './tests/support/dom.ts', setupFiles } },
      { extends: true, test: { name: 'back end', include: ['{server,scripts}/**/*.test.ts'], setupFiles: [setupFiles, './tests/support/takenBack.ts'] } },
      {
        extends: true,
        test: {
          name: 'journeys',
          include: ['tests/**/*.test.ts'],
          globalSetup: './tests/support/serve.ts',
          // After the others, and once more when one fails: on a busy machine a browser is no phone in somebody's hand.
          sequence: { groupOrder: 1 },
          retry: 1,
        },
      },
    ],
  },
  server: {
    port: settings.port,
    strictPort: true,
    host: true,
    // Phones in the same network get the app, and not the database beside it.
    fs: { allow: ['src', 'node_modules'] },
  },
})
