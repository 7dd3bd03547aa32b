import { fileURLToPath } from 'node:url'
import { getRequestListener } from '@hono/node-server'
import prefresh from '@prefresh/vite'
import type { Plugin } from 'vite'
import { defineConfig } from 'vitest/config'
import engine from './node_modules/@sqlite.org/sqlite-wasm/package.json' with { type: 'json' }
import app from './package.json' with { type: 'json' }
import { checkEnvironment } from './sandbox/checkEnvironment.ts'
import { environment } from './sandbox/environment.ts'

const folder = (name: string) => fileURLToPath(new URL(name, import.meta.url))

/** The environment lies in the page itself, so that the start asks for no file. */
const environmentInPage: Plugin = {
  name: 'environment-in-page',
  transformIndexHtml: () => [
    {
      tag: 'script',
      attrs: { id: 'environment', type: 'application/json' },
      children: JSON.stringify({ ...environment, APP_VERSION: app.version }).replaceAll('<', '\\u003c'),
      injectTo: 'head',
    },
  ],
}

/** Where the outside engine for talks by video connects to, on ports of its choice. */
const videoHosts = environment.VIDEO_APP_ID
  ? ['agora.io', 'sd-rtn.com'].map(host => ` https://*.${host}:* wss://*.${host}:*`).join('')
  : ''

/** Only the app's own scripts run, whatever gets into the page; all else comes from where the environment file says. */
const contentPolicy: Plugin = {
  name: 'content-policy',
  transformIndexHtml() {
    const policy = [
      "default-src 'self'",
      // the local databases are WebAssembly
      "script-src 'self' 'wasm-unsafe-eval'",
      // the load page has a style of its own, and libraries bring theirs
      "style-src 'self' 'unsafe-inline'",
      // sellers, banners and messages bring pictures from hosts of their own
      "img-src 'self' data: blob: https:",
      "media-src 'self' blob:",
      // requests go through the app's own server or the phone, the payment status comes from its service
      `connect-src 'self' ${new URL(environment.URL_BASE_SOCKET!).origin}${videoHosts}`,
      // the engine brings a script of its own
      `worker-src 'self'${videoHosts && ' blob:'}`,
      "frame-src 'self' https://www.youtube-nocookie.com",
      "object-src 'none'",
      "base-uri 'none'",
      "form-action 'self'",
    ]
    return [
      {
        tag: 'meta',
        attrs: { 'http-equiv': 'Content-Security-Policy', content: policy.join('; ') },
        injectTo: 'head',
      },
    ]
  },
}

/** The load page is drawn before the styles of the app have come: `main.tsx` turns them on. */
const stylesAside: Plugin = {
  name: 'styles-aside',
  transformIndexHtml: {
    order: 'post',
    handler: html =>
      html.replace(
        /<link rel="stylesheet"(.*)>/g,
        '<link rel="preload" as="style"$1>\n    <link rel="stylesheet" media="not all"$1>',
      ),
  },
}

/** The styles of later pages come inside their code: a file less for each page, and no list of such files in the start. */
const stylesInside: Plugin = {
  name: 'styles-inside',
  generateBundle: {
    // before the list is made
    order: 'pre',
    handler(_, bundle) {
      for (const chunk of Object.values(bundle)) {
        if (chunk.type !== 'chunk' || chunk.isEntry || chunk.name === 'start') continue
        const { importedCss } = chunk.viteMetadata!
        // what another file brings is there before this one runs
        const styles = [...importedCss].flatMap(file => (file in bundle ? (bundle[file] as { source: string }).source : []))
        for (const file of importedCss) delete bundle[file]
        importedCss.clear()
        if (!styles.length) continue
        const text = JSON.stringify(styles.join(''))
        chunk.code = `document.head.append(Object.assign(document.createElement("style"),{textContent:${text}}));${chunk.code}`
      }
    },
  },
}

/**
 * What lies in a group gets, for each `import()`, a file of its own that only passes it on, and costs the customer a trip:
 * the group's file is named in its place.
 */
const straightImports: Plugin = {
  name: 'straight-imports',
  generateBundle: {
    // before the list of what each file needs is made
    order: 'pre',
    handler(_, bundle) {
      const chunks = Object.values(bundle).filter(file => file.type === 'chunk')
      for (const { fileName, code } of chunks) {
        const [, names, group] = /^export ?\{([^}]+)\} ?from ?["'`]\.\/([^"'`]+)["'`];?\s*$/.exec(code) ?? []
        if (!names || !group) continue
        const given = names.split(',').map(name => name.trim().split(' as '))
        const record = given.map(([inner, outer = inner]) => `${outer}:m.${inner}`)
        const detour = new RegExp(`import\\((["'\`])\\./${fileName.replace(/.*\//, '')}\\1\\)`, 'g')
        for (const chunk of chunks) chunk.code = chunk.code.replace(detour, `import("./${group}").then(m=>({${record.join()}}))`)
        delete bundle[fileName]
      }
    },
  },
}

/** The letters come beside the code, so that the first page is not drawn with others before. */
const fontsAhead: Plugin = {
  name: 'fonts-ahead',
  transformIndexHtml: (_, { bundle = {} }) =>
    Object.keys(bundle)
      .filter(file => file.endsWith('.woff2'))
      .map(file => ({
        tag: 'link',
        attrs: { rel: 'preload', as: 'font', type: 'font/woff2', href: `/${file}`, crossorigin: '' },
        injectTo: 'head',
      })),
}

const licenses = 'licenses.md'

/** Vite lists the libraries whose code the app brings, but not the databases' engine, which lives in a worker. */
const engineLicense: Plugin = {
  name: 'engine-license',
  generateBundle: {
    order: 'post',
    handler(_, bundle) {
      const { name, version, license } = engine
      const list = bundle[licenses] as { source: string }
      list.source += `\n## ${name} - ${version} (${license})\n`
    },
  },
}

/** `npm run dev` answers from the stand-in services too. */
const standInServices: Plugin = {
  name: 'stand-in-services',
  configureServer(server) {
    checkEnvironment()
    // a stand-in that is half typed fails to load, and ends only the request
    server.middlewares.use((request, response, next) => {
      if (!/^\/(services|pictures|sandbox|ping)(\/|$|\?)/.test(request.url ?? '') || request.url?.endsWith('.ts')) return next()
      server
        .ssrLoadModule('/sandbox/ownServer.ts')
        .then(({ ownServer }) => getRequestListener(ownServer.fetch)(request, response))
        .catch(next)
    })
    server.httpServer?.on('upgrade', (request, socket, head) => {
      if (!request.url?.startsWith('/services/')) return
      server
        .ssrLoadModule('/sandbox/paymentStatus.ts')
        .then(({ acceptPaymentStatus }) => acceptPaymentStatus(request, socket, head))
        .catch(() => socket.destroy())
    })
  },
}

// each port keeps a cache, and with it a lock, of its own: several people can run the app from one folder
const port = process.argv.join(' ').match(/--port[ =](\d+)/)?.[1]

const pagesOfPurchase = /\/(ProductDetailPage|cart|LoginPage|delivery|payment|OrderSummaryPage|FinishOrderPage)-/

export default defineConfig({
  cacheDir: port && `node_modules/.vite-${port}`,
  plugins: [
    prefresh(),
    contentPolicy,
    environmentInPage,
    fontsAhead,
    stylesAside,
    stylesInside,
    straightImports,
    engineLicense,
    standInServices,
  ],
  resolve: {
    alias: [
      { find: /^\.\.\/createLucideIcon\.mjs$/, replacement: folder('./src/core/components/icons/createLucideIcon.ts') },
      { find: /^#sandbox\//, replacement: folder('./sandbox/') },
      { find: /^#\//, replacement: folder('./src/') },
    ],
  },
  build: {
    target: 'es2022',
    license: { fileName: licenses },
    assetsInlineLimit: 2048,
    // the engine for talks by video is one big file
    chunkSizeWarningLimit: 1600,
    // what a page needs comes at once with it, not a file after the other. The list for all pages would weigh more in the
    // start than it saves later: it names those of a purchase
    modulePreload: {
      polyfill: false,
      resolveDependencies: (page, files, { hostType }) =>
        hostType === 'js' && pagesOfPurchase.test(page) ? files.filter(file => !file.includes('start-')) : [],
    },
    rolldownOptions: {
      // the home comes with the start, and stands in the table of pages all the same
      checks: { ineffectiveDynamicImport: false, moduleLevelDirective: false, bundlerTimings: false },
      // left alone, the bundler would put what several later pages share into the first file
      experimental: { chunkOptimization: { mergeCommonChunks: false } },
      output: {
        codeSplitting: {
          groups: [
            // each file costs a slow phone time: the start comes in one, what later pages share in another
            { name: 'start', tags: ['$initial'], priority: 1 },
            // the cart of the last run comes back with every start, and needs nothing that is drawn
            {
              name: 'cartData',
              test: /src\/(core\/models|checkout\/(models|repository|controllers\/operations))\//,
              minShareCount: 2,
            },
            { name: 'kit', test: /src\/core\/(?!.*(SafeHtml|sanitizeHtml|Functions))|lucide-react/, minShareCount: 2 },
            { name: 'safeHtml', test: /dompurify|SafeHtml|sanitizeHtml/ },
            { name: 'ciphers', test: /@noble|functions\/Functions/ },
            // a page by link, the product's, comes in six files: a browser fetches no more at once
            { name: 'product', test: /src\/products\/(controllers|components)\/product\//, minShareCount: 2 },
            { name: 'favorites', test: /src\/user\/controllers\/(favorites|noticeForCurrentCustomer)/, minShareCount: 2 },
            // and what many pages of a module share in one for each
            { name: id => /src\/(\w+)\//.exec(id)?.[1] ?? null, test: /src\//, minShareCount: 5 },
          ],
        },
      },
    },
  },
  // it is a bundle of its own
  worker: { rolldownOptions: { checks: { bundlerTimings: false } } },
  test: {
    environment: 'happy-dom',
    include: ['src/**/*.test.{ts,tsx}', 'sandbox/**/*.test.ts'],
    setupFiles: './scripts/testSetup.ts',
    testTimeout: 15_000,
    // every hour is the shop's: from a phone on the other side of the earth it shows where another one slips in
    env: { TZ: 'Asia/Tokyo' },
  },
})
