import { existsSync, readFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { fileURLToPath } from 'node:url'

type Settings = Record<string, string>

const project = dirname(dirname(fileURLToPath(import.meta.url)))

const settingPattern = /^\s*(?:export\s+)?(\w+)\s*=\s*(?:(["'`])(.*?)\2|([^"'`#][^#]*)?)\s*(?:#.*)?$/

/**
 * Node's own reader differs from version to version, and drops what it can't read. Here such a line leaves its number in
 * place of a name: it may hold a secret.
 */
export const parseSettings = (text: string): Settings =>
  Object.fromEntries(
    text.split(/\r?\n/).flatMap((line, index) => {
      if (/^\s*(#|$)/.test(line)) return []
      const [, name = `Line ${index + 1}`, , quoted, plain = ''] = settingPattern.exec(line) ?? []
      return [[name, quoted ?? plain.trim()]]
    }),
  )

function readSettingsFile(name: string) {
  const file = join(project, name)
  if (!existsSync(file)) return {}
  const bytes = readFileSync(file)
  // some editors of Windows write two bytes for each letter. The decoder leaves out the mark that they put before the text
  return parseSettings(new TextDecoder(bytes[0] === 0xff ? 'utf-16le' : 'utf-8').decode(bytes))
}

/** The stand-ins' settings: all that there are. */
export const defaults = readSettingsFile('.env.example')

/** Tests and measurements, and the build that they open, leave the store's own services alone. */
const isStandInsOnly = !!(process.env.VITEST || process.env.STAND_INS)

/** The settings that the app is built with: `.env` over the defaults. */
export const environment: Settings = isStandInsOnly ? defaults : { ...defaults, ...readSettingsFile('.env') }
