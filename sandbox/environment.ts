import { existsSync, readFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { parseEnv } from 'node:util'

type Settings = Record<string, string>

const project = dirname(dirname(fileURLToPath(import.meta.url)))

/** NAME=value, a comment or nothing; a quote that opens has to close. */
const readable = /^\s*($|#|(export\s+)?\w+\s*=\s*($|[^\s"'`]|(["'`]).*\4))/

/**
 * Each line is read by itself: a fault in one costs none of the others, on any Node. One that can't be read leaves its
 * number in place of a name, since it may hold a secret.
 */
export const settingsIn = (text: string): Settings =>
  Object.assign(
    {},
    ...text.split('\n').map((line, index) => (readable.test(line) ? parseEnv(line) : { [`Line ${index + 1}`]: '' })),
  )

function read(name: string) {
  const file = join(project, name)
  if (!existsSync(file)) return {}
  const bytes = readFileSync(file)
  // some editors of Windows write two bytes for each letter. The decoder leaves out the mark that they put before the text
  return settingsIn(new TextDecoder(bytes[0] === 0xff ? 'utf-16le' : 'utf-8').decode(bytes))
}

/** The stand-ins' settings: all that there are. */
export const defaults = read('.env.example')

/** Tests and measurements, and the build that they open, leave the store's own services alone. */
const isStandInsOnly = !!(process.env.VITEST || process.env.STAND_INS)

/** The settings that the app is built with: `.env` over the defaults. */
export const environment: Settings = isStandInsOnly ? defaults : { ...defaults, ...read('.env') }
