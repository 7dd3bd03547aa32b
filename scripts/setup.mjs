// Installs what a command needs and the machine lacks. `chromium` and `webkit` ask for a browser too.
import { execSync } from 'node:child_process'
import { existsSync, statSync } from 'node:fs'

const [major, minor] = process.versions.node.split('.').map(Number)
if (major < 20 || (major === 20 && minor < 19)) {
  console.error(`The shop needs Node 20.19 or later: this is ${process.versions.node}.`)
  process.exit(1)
}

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

if (changed('node_modules/.package-lock.json') < changed('package-lock.json')) run('npm ci --no-audit --no-fund --loglevel error')

const install = packages => run(`apt-get update -qq && DEBIAN_FRONTEND=noninteractive apt-get install -y -qq ${packages}`)
const canInstall = process.getuid?.() === 0 && has('apt-get')

if (process.argv.includes('chromium') && !process.env.CHROMIUM && !has('chromium')) {
  if (!canInstall) {
    console.error('The journeys need Chromium: install it, or name its path in CHROMIUM.')
    process.exit(1)
  }
  install('chromium')
}

if (process.argv.includes('webkit') && !has('WebKitWebDriver')) {
  try {
    if (!canInstall) throw new Error('it is installed on Debian as root')
    install('--no-install-recommends webkit2gtk-driver xvfb')
  } catch ({ message }) {
    console.warn(`The journey in the iPhone's engine is left out: ${message}.`)
  }
}
