import { existsSync, readFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { fileURLToPath } from 'node:url'

type Settings = Record<string, string>

const project = dirname(dirname(fileURLToPath(import.meta.url)))

const settingPattern = /^\s*(?:export\s+)?(\w+)\s*=\s*(?:(["'`])(.*?)\2|([^"'`#][^#]*)?)\s*(?:#.*)?$/

/**
 * Parses lines such as `NAME=value`. A line that can't be parsed becomes a setting with the name "Line 7", so that
 * `checkEnvironment` can report it without showing its text, which may contain a secret. Node's own parser would skip
 * such a line, and differs from version to version.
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
  // some Windows editors save UTF-16, which begins with the byte 0xff. The decoder removes the byte order mark
  return parseSettings(new TextDecoder(bytes[0] === 0xff ? 'utf-16le' : 'utf-8').decode(bytes))
}

/** The settings for the stand-in services. This file names every setting that exists. */
export const defaults = readSettingsFile('.env.example')

/** True for tests, for measurements and for the build that they open: these must never call the store's real services. */
const isStandInsOnly = !!(process.env.VITEST || process.env.STAND_INS)

/** The settings that the app is built with. `.env` overrides the defaults. */
export const environment: Settings = isStandInsOnly ? defaults : { ...defaults, ...readSettingsFile('.env') }
