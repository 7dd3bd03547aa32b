import { readFileSync } from 'node:fs'
import { extname } from 'node:path'
import { fileURLToPath } from 'node:url'
import { type Browser, chromium, type Page } from 'playwright-core'
import { beforeAll, expect, test } from 'vitest'
import { sandbox } from '#sandbox/index'
import { executablePath, phone, signIn } from './shop'

// The built app behind the shell's own bridge: its files come as Android's shell gives them, and the stand-in services
// take the phone's place.

const file = (name: string) => fileURLToPath(new URL(`../${name}`, import.meta.url))
const bridge = readFileSync(file('node_modules/@capacitor/android/capacitor/src/main/assets/native-bridge.js'), 'utf8')
const types: Record<string, string> = { '.js': 'text/javascript', '.css': 'text/css', '.wasm': 'application/wasm' }

/** What the phone can do here: each facility with its methods. */
const facilities = {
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

/** Opens the app on a phone; `tell` lets the phone speak, `calls` is what it was asked. */
async function openOnPhone() {
  const page = await browser.newPage({ ...phone, userAgent: 'Mozilla/5.0 (Linux; Android 14; Pixel 8; wv) Chrome/120.0' })
  const calls: Call[] = []
  const missing: string[] = []
  const errors: Error[] = []
  page.on('pageerror', error => errors.push(error))

  await page.context().route('https://localhost/**', route => {
    const { pathname } = new URL(route.request().url())
    // an address without a dot is taken for a page of the app
    const isPage = !pathname.includes('.')
    if (isPage && pathname !== '/') missing.push(pathname)
    const name = isPage ? '/index.html' : pathname
    try {
      return route.fulfill({ body: readFileSync(file(`dist${name}`)), contentType: types[extname(name)] ?? 'text/html' })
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
  const headers = Object.entries(facilities).map(([name, methods]) => ({
    name,
    methods: methods.map(method => ({ name: method, rtype: method === 'addListener' ? undefined : 'promise' })),
  }))
  await page.addInitScript(`
    window.androidBridge = { postMessage: text => window.askPhone(text) }
    window.Capacitor = { Plugins: {}, PluginHeaders: ${JSON.stringify(headers)} }
    ${bridge}`)
  await page.goto('https://localhost/')

  async function tell(event: string, data: object) {
    const isHeard = ({ methodName, options }: Call) => methodName === 'addListener' && options.eventName === event
    await expect.poll(() => calls.some(isHeard)).toBe(true)
    await answer(page, calls.find(isHeard)!, data)
  }
  return { page, calls, missing, errors, tell }
}

const answer = (page: Page, { callbackId }: Call, data: object) =>
  page.evaluate(
    text =>
      (window as unknown as { androidBridge: { onmessage: (event: object) => void } }).androidBridge.onmessage({ data: text }),
    JSON.stringify({ callbackId, success: true, data, save: true }),
  )

/** As the phone's client asks and answers: what is declared as JSON comes read, an error's text as it stands, all else as base64. */
async function request({ url, method, headers, data, dataType }: Record<string, unknown>) {
  const names = new Headers(headers as HeadersInit)
  const text = names.has('content-type') ? (data as string | undefined) : undefined
  const body = text && dataType === 'file' ? Buffer.from(text, 'base64') : text
  const response = await sandbox.fetch(new Request(url as string, { method: method as string, headers: names, body }))
  const bytes = Buffer.from(await response.arrayBuffer())
  const isJson = response.headers.get('content-type')?.includes('application/json')
  return {
    status: response.status,
    headers: Object.fromEntries(response.headers),
    data: isJson ? readOrText(bytes.toString()) : bytes.toString(response.ok ? 'base64' : 'utf8'),
    error: response.status >= 400 || undefined,
  }
}

function readOrText(text: string) {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

test('on a phone a search, a link and the way back work without an own server', async () => {
  const { page, calls, missing, errors, tell } = await openOnPhone()
  const top = () => page.locator('[data-page]:not([inert])').getAttribute('data-page')

  await page.getByRole('button', { name: 'Buscar...' }).click()
  await page.getByRole('searchbox').fill('jardim e limpeza')
  await page.keyboard.press('Enter')
  // the service sends on to a category: the app must see that, not go there
  await expect.poll(top).toBe('SubCategoriePage')

  await tell('appUrlOpen', { url: 'torvale://produto/1001' })
  await expect.poll(top).toBe('ProductDetailPage')
  await page.getByRole('button', { name: 'Comprar', exact: true }).first().waitFor()

  const isPutAway = () => calls.some(({ methodName }) => methodName === 'minimizeApp')
  for (const below of ['SubCategoriePage', 'CategoriesPage']) {
    await tell('backButton', {})
    await expect.poll(top).toBe(below)
  }
  expect(isPutAway()).toBe(false)
  await tell('backButton', {})
  await expect.poll(isPutAway).toBe(true)

  expect(missing).toEqual([])
  expect(errors).toEqual([])
})

test('a sign-in that ends below another page leaves nothing of itself there', async () => {
  const { page, tell } = await openOnPhone()
  const top = () => page.locator('[data-page]:not([inert])').getAttribute('data-page')
  await page.getByRole('button', { name: 'Minha conta' }).tap()
  await page.getByRole('button', { name: 'Entrar' }).tap()
  const release = sandbox.hold('/login')
  await signIn(page, 'ana@torvale.sandbox')
  await page.getByText('Aguarde...').waitFor()
  await tell('appUrlOpen', { url: 'torvale://produto/1001' })
  await expect.poll(top).toBe('ProductDetailPage')
  await release()
  await page.getByText('Você entrou na sua conta').waitFor()

  // the browser's history has followed: a reload brings nothing back
  await expect.poll(() => page.evaluate(() => history.state.position)).toBe(2)
  await page.reload()
  await expect.poll(top).toBe('ProductDetailPage')
  await page.goBack()
  await expect.poll(top).toBe('MySpacePage')
  expect(await page.getByLabel('Senha').count()).toBe(0)
})

test('a keyboard that lies over the page, as an iPhone’s does, hides no notice', async () => {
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
