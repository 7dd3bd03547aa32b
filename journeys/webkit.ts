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

/** Excludes elements of pages that are covered by another page or dialog. */
const onTop = 'not(ancestor::section[@inert])'

/**
 * Starts a virtual screen and the engine. `read` waits until the script's input is closed, which also happens if the tests
 * are killed. Then the last line ends everything that the script has started.
 */
const startScript = (port: number) => `
  export WEBKIT_DISABLE_SANDBOX_THIS_IS_DANGEROUS=1 WEBKIT_DISABLE_COMPOSITING_MODE=1 LIBGL_ALWAYS_SOFTWARE=1
  export DISPLAY=:$(Xvfb -displayfd 1 -screen 0 447x900x24 -nolisten tcp &)
  WebKitWebDriver --port=${port} &
  read input
  kill -9 0`

/** Opens the iPhone's engine, which is controlled over WebDriver. A part of its name is enough to find a button or a field. */
export async function openWebKit() {
  const port = await findFreePort()
  const shell = spawn('sh', ['-c', startScript(port)], { detached: true, stdio: ['pipe', 'ignore', 'ignore'] })

  async function call(path: string, body: object) {
    const signal = AbortSignal.timeout(maxWait)
    const answer = await fetch(`http://127.0.0.1:${port}${path}`, { method: 'POST', body: JSON.stringify(body), signal })
    const { value } = (await answer.json()) as { value: never }
    if (!answer.ok) throw new Error(`${path} ${JSON.stringify(body)}: ${JSON.stringify(value)}`)
    return value
  }

  const { sessionId } = await retry(() => call('/session', { capabilities: {} }))
  const session = `/session/${sessionId}`

  /** Runs a function in the page. */
  const run = <T>(work: (...args: never[]) => T, ...args: object[]): Promise<Awaited<T>> =>
    call(`${session}/execute/sync`, { script: `return (${work})(...arguments)`, args })

  /** Clicks the first element that matches, or types into it. Waits until it exists. */
  const act = (xpath: string, action: 'click' | 'value', body: object = {}) =>
    retry(async () => {
      const element = await call(`${session}/element`, { using: 'xpath', value: xpath })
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

/** Runs in the page. It waits because the app ignores quicker taps. */
function scrollIntoViewAndWait(element: Element) {
  element.scrollIntoView({ block: 'center' })
  return new Promise(resolve => setTimeout(resolve, 1300))
}

/** Repeats the work until it succeeds. Throws its error if that takes too long. */
async function retry<T>(work: () => Promise<T>) {
  const end = Date.now() + maxWait
  for (;;) {
    try {
      return await work()
    } catch (error) {
      if (Date.now() > end) throw error
      await wait(100)
    }
  }
}

async function findFreePort() {
  const server = createServer().listen(0)
  await once(server, 'listening')
  const { port } = server.address() as AddressInfo
  server.close()
  return port
}
