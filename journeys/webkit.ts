import { execSync, spawn } from 'node:child_process'
import { once } from 'node:events'
import { type AddressInfo, createServer } from 'node:net'
import { wait } from '#/platform/wait'

export const hasWebKit = (() => {
  try {
    execSync('command -v WebKitWebDriver && command -v Xvfb', { stdio: 'ignore' })
    return true
  } catch {
    return false
  }
})()

const maxWait = 20_000

/** The pages and dialogs below those on top hear nothing. */
const onTop = 'not(ancestor::section[@inert])'

/** Ends with its input, and so with whoever runs the tests, however that happens: then all that was started here does. */
const script = (port: number) => `
  export WEBKIT_DISABLE_SANDBOX_THIS_IS_DANGEROUS=1 WEBKIT_DISABLE_COMPOSITING_MODE=1 LIBGL_ALWAYS_SOFTWARE=1
  export DISPLAY=:$(Xvfb -displayfd 1 -screen 0 447x900x24 -nolisten tcp &)
  WebKitWebDriver --port=${port} &
  read end
  kill -9 0`

/** The iPhone's engine with a screen of its own, driven over WebDriver. Names of buttons and fields may be parts of them. */
export async function openWebKit() {
  const port = await freePort()
  const shell = spawn('sh', ['-c', script(port)], { detached: true, stdio: ['pipe', 'ignore', 'ignore'] })

  async function call(place: string, body: object) {
    const signal = AbortSignal.timeout(maxWait)
    const answer = await fetch(`http://127.0.0.1:${port}${place}`, { method: 'POST', body: JSON.stringify(body), signal })
    const { value } = (await answer.json()) as { value: never }
    if (!answer.ok) throw new Error(`${place} ${JSON.stringify(body)}: ${JSON.stringify(value)}`)
    return value
  }

  const { sessionId } = await eventually(() => call('/session', { capabilities: {} }))
  const session = `/session/${sessionId}`

  /** Runs a function in the page. */
  const run = <T>(work: (...args: never[]) => T, ...args: object[]): Promise<Awaited<T>> =>
    call(`${session}/execute/sync`, { script: `return (${work})(...arguments)`, args })

  /** Does something to the first element that matches, as soon as it is there. */
  const act = (path: string, action: 'click' | 'value', body: object = {}) =>
    eventually(async () => {
      const element = await call(`${session}/element`, { using: 'xpath', value: path })
      await run(scrollIntoViewAndWait, element)
      await call(`${session}/element/${Object.values(element)[0]}/${action}`, body)
    })

  return {
    run,
    visit: (address: string) => call(`${session}/url`, { url: address }),

    tap: (name: string) => act(`//button[${onTop}][contains(., "${name}") or contains(@aria-label, "${name}")]`, 'click'),

    type: (label: string, text: string) =>
      act(`//input[${onTop}][@id = //label[contains(., "${label}")]/@for]`, 'value', { text }),

    async close() {
      shell.stdin.end()
      await once(shell, 'exit')
    },
  }
}

/** Runs in the page. People read first: a quicker tap would pass for a stray one. */
function scrollIntoViewAndWait(element: Element) {
  element.scrollIntoView({ block: 'center' })
  return new Promise(resolve => setTimeout(resolve, 1300))
}

async function eventually<T>(act: () => Promise<T>) {
  const end = Date.now() + maxWait
  for (;;) {
    try {
      return await act()
    } catch (error) {
      if (Date.now() > end) throw error
      await wait(100)
    }
  }
}

async function freePort() {
  const server = createServer().listen(0)
  await once(server, 'listening')
  const { port } = server.address() as AddressInfo
  server.close()
  return port
}
