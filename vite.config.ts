import { fileURLToPath } from 'node:url'
import { getRequestListener } from '@hono/node-server'
import type { Plugin } from 'vite'
import { defineConfig } from 'vitest/config'
import engine from './node_modules/@sqlite.org/sqlite-wasm/package.json' with { type: 'json' }
import app from './package.json' with { type: 'json' }
import { checkEnvironment } from './sandbox/checkEnvironment.ts'
import { environment } from './sandbox/environment.ts'

const folder = (name: string) => fileURLToPath(new URL(name, import.meta.url))

/** Writes the environment into the page, so that the app needs no request for it. */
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

/** The hosts of the service for video calls, with any port, because the service chooses the ports itself. */
const videoHosts = environment.VIDEO_APP_ID
  ? ['agora.io', 'sd-rtn.com'].map(host => ` https://*.${host}:* wss://*.${host}:*`).join('')
  : ''

/**
 * Sets the page's content security policy. The browser then runs only the app's own scripts, even if foreign HTML gets into the
 * page. The page can connect only to its own server and to the services for payment status and video calls.
 */
const contentPolicy: Plugin = {
  name: 'content-policy',
  transformIndexHtml() {
    const policy = [
      "default-src 'self'",
      // the databases on the phone are WebAssembly
      "script-src 'self' 'wasm-unsafe-eval'",
      // the load page, the later pages (see `stylesInside`) and some libraries have styles in the page itself
      "style-src 'self' 'unsafe-inline'",
      // the pictures of sellers, banners and messages are on many hosts
      "img-src 'self' data: blob: https:",
      "media-src 'self' blob:",
      // requests go through the app's own server or the phone: only the payment status and video calls connect to their services
      `connect-src 'self' ${new URL(environment.URL_BASE_SOCKET!).origin}${videoHosts}`,
      // the library for video calls creates a worker from a blob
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

/** Lets the browser draw the load page before the app's styles have arrived. `main.tsx` turns them on. */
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

/** Puts the styles of later pages into their scripts. This saves a file for each page, and a list of them in the first script. */
const stylesInside: Plugin = {
  name: 'styles-inside',
  generateBundle: {
    // before Vite lists the files that each script needs
    order: 'pre',
    handler(_, bundle) {
      for (const chunk of Object.values(bundle)) {
        if (chunk.type !== 'chunk' || chunk.isEntry || chunk.name === 'start') continue
        const { importedCss } = chunk.viteMetadata!
        // the other files are already in a script that runs before this one
        const styleFiles = [...importedCss].filter(file => file in bundle)
        const styles = styleFiles.map(file => (bundle[file] as { source: string }).source)
        for (const file of styleFiles) delete bundle[file]
        importedCss.clear()
        if (!styles.length) continue
        const text = JSON.stringify(styles.join(''))
        chunk.code = `document.head.append(Object.assign(document.createElement("style"),{textContent:${text}}));${chunk.code}`
      }
    },
  },
}

/**
 * Saves a request for each page whose code is in a group of `codeSplitting`. For such a page, the bundler creates a file that
 * only re-exports the code from the group's file. This removes it and lets `import()` load the group's file instead.
 */
const straightImports: Plugin = {
  name: 'straight-imports',
  generateBundle: {
    // before Vite lists the files that each script needs
    order: 'pre',
    handler(_, bundle) {
      const chunks = Object.values(bundle).filter(file => file.type === 'chunk')
      for (const { fileName, code } of chunks) {
        // the code of a file that only re-exports is `export{a as CartPage}from"./kit-1234.js";`
        const [, exportList, group] = /^export ?\{([^}]+)\} ?from ?["'`]\.\/([^"'`]+)["'`];?\s*$/.exec(code) ?? []
        if (!exportList || !group) continue
        const names = exportList.split(',').map(name => name.trim().split(' as '))
        const properties = names.map(([nameInGroup, exportedName = nameInGroup]) => `${exportedName}:m.${nameInGroup}`)
        const importPattern = new RegExp(`import\\((["'\`])\\./${fileName.replace(/.*\//, '')}\\1\\)`, 'g')
        const directImport = `import("./${group}").then(m=>({${properties.join()}}))`
        for (const chunk of chunks) chunk.code = chunk.code.replace(importPattern, directImport)
        delete bundle[fileName]
      }
    },
  },
}

/** Loads the fonts together with the code, so that the first page isn't drawn in another font first. */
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

/** Adds the license of the database engine. Vite lists those of all other libraries, but this one runs in a worker. */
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

/** Makes `npm run dev` answer the requests to the services from the stand-ins in `sandbox/`. */
const standInServices: Plugin = {
  name: 'stand-in-services',
  configureServer(server) {
    checkEnvironment()
    // The stand-ins are loaded again for each request. If somebody is editing one and it has a mistake, only the request fails.
    server.middlewares.use((request, response, next) => {
      const url = request.url ?? ''
      const isForStandIns = /^\/(services|pictures|sandbox|ping)(\/|$|\?)/.test(url) && !url.endsWith('.ts')
      if (!isForStandIns) return next()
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

// Each port has its own cache folder, because Vite locks the folder while it runs. This lets several people run the app at once.
const port = process.argv.join(' ').match(/--port[ =](\d+)/)?.[1]

/** The files with the pages of a purchase. */
const purchasePages = /\/(ProductDetailPage|cart|LoginPage|delivery|payment|OrderSummaryPage|FinishOrderPage)-/

export default defineConfig({
  cacheDir: port && `node_modules/.vite-${port}`,
  plugins: [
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
    // the library for video calls is one big file
    chunkSizeWarningLimit: 1600,
    // The pages of a purchase load all their files at once, instead of one after another. The list of those files is in the
    // first script. For all pages, it would cost more time there than it saves later.
    modulePreload: {
      polyfill: false,
      resolveDependencies: (page, files, { hostType }) =>
        hostType === 'js' && purchasePages.test(page) ? files.filter(file => !file.includes('start-')) : [],
    },
    rolldownOptions: {
      // no warning that the home is in the first script though the table of pages imports it dynamically
      checks: { ineffectiveDynamicImport: false, moduleLevelDirective: false, bundlerTimings: false },
      // otherwise the bundler would put code that several later pages share into the first script
      experimental: { chunkOptimization: { mergeCommonChunks: false } },
      output: {
        codeSplitting: {
          groups: [
            // each file costs time on a slow phone, so all code for the start is in one file
            { name: 'start', tags: ['$initial'], priority: 1 },
            // every start restores the last cart, which needs no components
            {
              name: 'cartData',
              test: /src\/(core\/models|checkout\/(models|repository|controllers\/operations))\//,
              minShareCount: 2,
            },
            // what later pages share
            { name: 'kit', test: /src\/core\/(?!.*(SafeHtml|sanitizeHtml|Functions))|lucide-react/, minShareCount: 2 },
            { name: 'safeHtml', test: /dompurify|SafeHtml|sanitizeHtml/ },
            { name: 'ciphers', test: /@noble|functions\/Functions/ },
            // links often open a product. Its page consists of six files, because a browser loads only six at a time
            { name: 'product', test: /src\/products\/(controllers|components)\/product\//, minShareCount: 2 },
            { name: 'favorites', test: /src\/user\/controllers\/(favorites|prepareCustomerNotice)/, minShareCount: 2 },
            // one file for each module, with what many of its pages share
            { name: id => /src\/(\w+)\//.exec(id)?.[1] ?? null, test: /src\//, minShareCount: 5 },
          ],
        },
      },
    },
  },
  // the worker is bundled separately, so it needs the setting again
  worker: { rolldownOptions: { checks: { bundlerTimings: false } } },
  test: {
    environment: 'happy-dom',
    include: ['src/**/*.test.{ts,tsx}', 'sandbox/**/*.test.ts'],
    setupFiles: './scripts/testSetup.ts',
    testTimeout: 15_000,
    // All times are the shop's. In a time zone on the other side of the earth, tests fail if code uses the phone's time instead.
    env: { TZ: 'Asia/Tokyo' },
  },
})
