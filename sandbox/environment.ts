import { existsSync, readFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { parseEnv } from 'node:util'

type Settings = Record<string, string>

const project = dirname(dirname(fileURLToPath(import.meta.url)))

const read = (name: string) => {
  const file = join(project, name)
  // the decoder leaves out the mark that some editors put before the text
  return (existsSync(file) ? parseEnv(new TextDecoder().decode(readFileSync(file))) : {}) as Settings
}

/** The stand-ins' settings: all that there are. */
export const defaults = read('.env.example')

/** Tests and measurements, and the build that they open, leave the store's own services alone. */
const isStandInsOnly = !!(process.env.VITEST || process.env.STAND_INS)

/** The settings that the app is built with: `.env` over the defaults. */
export const environment: Settings = isStandInsOnly ? defaults : { ...defaults, ...read('.env') }
