import { readFileSync } from 'node:fs'
import { extname } from 'node:path'
import { fileURLToPath } from 'node:url'
import { type Browser, chromium, type Page } from 'playwright-core'
import { beforeAll, expect, test } from 'vitest'
import { sandbox } from '#sandbox/index'
import { executablePath, phone, signIn } from './shop'

// Runs the built app as Android does: with Capacitor's real bridge, and with files from https://localhost. This test takes the
// place of the phone, and answers requests with the stand-in services.

const file = (name: string) => fileURLToPath(new URL(`../${name}`, import.meta.url))
const bridge = readFileSync(file('node_modules/@capacitor/android/capacitor/src/main/assets/native-bridge.js'), 'utf8')
const contentTypes: Record<string, string> = { '.js': 'text/javascript', '.css': 'text/css', '.wasm': 'application/wasm' }

/** The plugins that this phone has, with their methods. */
const plugins = {
  App: ['addListener', 'minimizeApp'],
  CapacitorHttp: ['request'],
  Device: ['getInfo'],
  Geolocation: ['requestPermissions'],
  SystemBars: ['setStyle'],
}

interface Call {
  callbackId: string
  pluginId: string
  methodName: string
  options: Record<string, unknown>
}

let browser: Browser

beforeAll(async () => {
  browser = await chromium.launch({ executablePath })
  return () => browser.close()
})

/**
 * Opens the app on a phone. `calls` are the calls of the app to the phone's plugins. `sendEvent` sends an event of the phone to
 * the app, such as the back button.
 */
async function openOnPhone() {
  const page = await browser.newPage({ ...phone, userAgent: 'Mozilla/5.0 (Linux; Android 14; Pixel 8; wv) Chrome/120.0' })
  const calls: Call[] = []
  const missing: string[] = []
  const errors: Error[] = []
  page.on('pageerror', error => errors.push(error))

  await page.context().route('https://localhost/**', route => {
    const { pathname } = new URL(route.request().url())
    // like Android, answer each address without a dot with the app's page
    const isPage = !pathname.includes('.')
    if (isPage && pathname !== '/') missing.push(pathname)
    const name = isPage ? '/index.html' : pathname
    try {
      return route.fulfill({ body: readFileSync(file(`dist${name}`)), contentType: contentTypes[extname(name)] ?? 'text/html' })
    } catch {
      return route.fulfill({ status: 404 })
    }
  })
  await page.exposeFunction('askPhone', async (text: string) => {
    const call = JSON.parse(text) as Call
    calls.push(call)
    if (call.methodName === 'addListener') return
    const data = call.pluginId === 'CapacitorHttp' ? await request(call.options) : {}
    await answer(page, call, data)
  })
  const headers = Object.entries(plugins).map(([name, methods]) => ({
    name,
    methods: methods.map(method => ({ name: method, rtype: method === 'addListener' ? undefined : 'promise' })),
  }))
  await page.addInitScript(`
    window.androidBridge = { postMessage: text => window.askPhone(text) }
    window.Capacitor = { Plugins: {}, PluginHeaders: ${JSON.stringify(headers)} }
    ${bridge}`)
  await page.goto('https://localhost/')

  async function sendEvent(event: string, data: object) {
    const isListener = ({ methodName, options }: Call) => methodName === 'addListener' && options.eventName === event
    await expect.poll(() => calls.some(isListener)).toBe(true)
    await answer(page, calls.find(isListener)!, data)
  }
  return { page, calls, missing, errors, sendEvent }
}

const answer = (page: Page, { callbackId }: Call, data: object) =>
  page.evaluate(
    text =>
      (window as unknown as { androidBridge: { onmessage: (event: object) => void } }).androidBridge.onmessage({ data: text }),
    JSON.stringify({ callbackId, success: true, data, save: true }),
  )

/**
 * Sends a request as the phone's own HTTP client does. The answer's data is an object if its type is JSON, a text if it is an
 * error, and otherwise base64.
 */
async function request({ url, method, headers, data, dataType }: Record<string, unknown>) {
  const requestHeaders = new Headers(headers as HeadersInit)
  const text = requestHeaders.has('content-type') ? (data as string | undefined) : undefined
  const body = text && dataType === 'file' ? Buffer.from(text, 'base64') : text
  const response = await sandbox.fetch(new Request(url as string, { method: method as string, headers: requestHeaders, body }))
  const bytes = Buffer.from(await response.arrayBuffer())
  const isJson = response.headers.get('content-type')?.includes('application/json')
  return {
    status: response.status,
    headers: Object.fromEntries(response.headers),
    data: isJson ? parseJsonOrText(bytes.toString()) : bytes.toString(response.ok ? 'base64' : 'utf8'),
    error: response.status >= 400 || undefined,
  }
}

/** Returns the text itself if it isn't valid JSON. */
function parseJsonOrText(text: string) {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

test('in the installed app, which has no server of its own, search, links and the back button work', async () => {
  const { page, calls, missing, errors, sendEvent } = await openOnPhone()
  const top = () => page.locator('[data-page]:not([inert])').getAttribute('data-page')

  await page.getByRole('button', { name: 'Buscar...' }).click()
  await page.getByRole('searchbox').fill('jardim e limpeza')
  await page.keyboard.press('Enter')
  // The service redirects to a category. The phone's HTTP client must not follow that, because the app itself opens the page.
  await expect.poll(top).toBe('SubCategoriePage')

  await sendEvent('appUrlOpen', { url: 'torvale://produto/1001' })
  await expect.poll(top).toBe('ProductDetailPage')
  await page.getByRole('button', { name: 'Comprar', exact: true }).first().waitFor()

  const isMinimized = () => calls.some(({ methodName }) => methodName === 'minimizeApp')
  /** Sends the event of an iPhone, where customers go back with a swipe. */
  const swipeBack = () => page.evaluate(() => void dispatchEvent(new Event('backswipe')))
  await swipeBack()
  await expect.poll(top).toBe('SubCategoriePage')
  await sendEvent('backButton', {})
  await expect.poll(top).toBe('CategoriesPage')
  await swipeBack() // does nothing on the last page
  expect(isMinimized()).toBe(false)
  await sendEvent('backButton', {})
  await expect.poll(isMinimized).toBe(true)

  expect(missing).toEqual([])
  expect(errors).toEqual([])
})

test('if a sign-in succeeds while another page is on top, its own page is removed below it', async () => {
  const { page, sendEvent } = await openOnPhone()
  const top = () => page.locator('[data-page]:not([inert])').getAttribute('data-page')
  await page.getByRole('button', { name: 'Minha conta' }).tap()
  await page.getByRole('button', { name: 'Entrar' }).tap()
  const release = sandbox.hold('/login')
  await signIn(page, 'ana@torvale.sandbox')
  await page.getByText('Aguarde...').waitFor()
  await sendEvent('appUrlOpen', { url: 'torvale://produto/1001' })
  await expect.poll(top).toBe('ProductDetailPage')
  await release()
  await page.getByText('Você entrou na sua conta').waitFor()

  // the browser's history has removed the page too, so a reload doesn't bring it back
  await expect.poll(() => page.evaluate(() => history.state.position)).toBe(2)
  await page.reload()
  await expect.poll(top).toBe('ProductDetailPage')
  await page.goBack()
  await expect.poll(top).toBe('MySpacePage')
  expect(await page.getByLabel('Senha').count()).toBe(0)
})

test('notices are visible above a keyboard that covers the page, as on an iPhone', async () => {
  const { page } = await openOnPhone()
  await page.getByRole('button', { name: 'Minha conta' }).tap()
  await page.getByRole('button', { name: 'Entrar' }).tap()
  await page.getByLabel('E-mail, CPF ou CNPJ').fill('ana@torvale.sandbox')
  await page.evaluate(() => {
    Object.defineProperty(visualViewport, 'height', { value: innerHeight - 336 })
    visualViewport!.dispatchEvent(new Event('resize'))
  })
  sandbox.drop('/cliente')
  await page.keyboard.press('Enter')
  const notice = page.getByText('Não foi possível continuar')
  await notice.waitFor()
  const { y, height } = (await notice.boundingBox())!
  expect(y + height).toBeLessThan(phone.viewport.height - 336)
  sandbox.heal()
})
