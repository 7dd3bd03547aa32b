import { existsSync, readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { parseEnv } from 'node:util'

const read = (name: string) => {
  const file = fileURLToPath(new URL(`../${name}`, import.meta.url).href)
  return existsSync(file) ? parseEnv(readFileSync(file, 'utf8')) : {}
}

/** The settings that the app is built with: `.env` over the defaults of `.env.example`. */
export const environment = { ...read('.env.example'), ...read('.env') } as Record<string, string>
