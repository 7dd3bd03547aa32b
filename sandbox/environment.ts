import { existsSync, readFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { parseEnv } from 'node:util'

const project = dirname(dirname(fileURLToPath(import.meta.url)))

const read = (name: string) => {
  const file = join(project, name)
  return existsSync(file) ? parseEnv(readFileSync(file, 'utf8')) : {}
}

/** The settings that the app is built with: `.env` over the defaults of `.env.example`. */
export const environment = { ...read('.env.example'), ...read('.env') } as Record<string, string>
