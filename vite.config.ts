import { fileURLToPath } from 'node:url'
import { getRequestListener } from '@hono/node-server'
import prefresh from '@prefresh/vite'
import type { Plugin } from 'vite'
import { defineConfig } from 'vitest/config'
import app from './package.json' with { type: 'json' }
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
      // requests go through the app's own server, the payment status comes from its service
      `connect-src 'self' ${new URL(environment.URL_BASE_SOCKET!).origin}`,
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

/** `npm run dev` answers from the stand-in services too. */
const standInServices: Plugin = {
  name: 'stand-in-services',
  configureServer(server) {
    server.middlewares.use(async (request, response, next) => {
      if (!/^\/(services|pictures|sandbox|ping)(\/|$|\?)/.test(request.url ?? '') || request.url?.endsWith('.ts')) return next()
      const { ownServer } = await server.ssrLoadModule('/sandbox/ownServer.ts')
      await getRequestListener(ownServer.fetch)(request, response)
    })
    server.httpServer?.on('upgrade', async (request, socket, head) => {
      if (!request.url?.startsWith('/services/')) return
      const { acceptPaymentStatus } = await server.ssrLoadModule('/sandbox/paymentStatus.ts')
      acceptPaymentStatus(request, socket, head)
    })
  },
}

// each port keeps a cache, and with it a lock, of its own: several people can run the app from one folder
const port = process.argv.join(' ').match(/--port[ =](\d+)/)?.[1]

export default defineConfig({
  cacheDir: port && `node_modules/.vite-${port}`,
  plugins: [prefresh(), contentPolicy, environmentInPage, fontsAhead, stylesAside, standInServices],
  resolve: {
    alias: [
      { find: /^#sandbox\//, replacement: folder('./sandbox/') },
      { find: /^#\//, replacement: folder('./src/') },
    ],
  },
  build: {
    target: 'es2022',
    assetsInlineLimit: 2048,
    modulePreload: { polyfill: false },
    rolldownOptions: {
      // the home comes with the start, and stands in the table of pages all the same
      checks: { ineffectiveDynamicImport: false, moduleLevelDirective: false },
      // left alone, the bundler would put what several later pages share into the first file
      experimental: { chunkOptimization: { mergeCommonChunks: false } },
      output: {
        codeSplitting: {
          groups: [
            // each file costs a slow phone time: the start comes in one, what later pages share in another
            { name: 'start', tags: ['$initial'], priority: 1 },
            { name: 'kit', test: /src\/core\/|lucide-react/, minShareCount: 2 },
          ],
        },
      },
    },
  },
  test: {
    environment: 'happy-dom',
    include: ['src/**/*.test.{ts,tsx}', 'sandbox/**/*.test.ts'],
    setupFiles: './scripts/testSetup.ts',
    testTimeout: 15_000,
    // some wait for answers that are delayed on purpose: late now and then on a busy machine; a fault fails twice
    retry: 1,
  },
})
