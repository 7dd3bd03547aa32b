// Installs what a command needs and the machine lacks. `chromium` asks for a browser too.
import { execSync } from 'node:child_process'
import { existsSync, statSync } from 'node:fs'

const run = command => execSync(command, { stdio: 'inherit' })
const changed = file => (existsSync(file) ? statSync(file).mtimeMs : 0)
const has = program => {
  try {
    execSync(`command -v ${program}`, { stdio: 'ignore' })
    return true
  } catch {
    return false
  }
}

if (changed('node_modules/.package-lock.json') < changed('package-lock.json')) run('npm ci --no-audit --no-fund')

if (process.argv.includes('chromium') && !process.env.CHROMIUM && !has('chromium')) {
  if (process.getuid?.() !== 0 || !has('apt-get')) {
    console.error('The journeys need Chromium: install it, or name its path in CHROMIUM.')
    process.exit(1)
  }
  run('apt-get update -qq && DEBIAN_FRONTEND=noninteractive apt-get install -y -qq chromium')
}
