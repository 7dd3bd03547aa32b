// Installs the libraries if they are missing or out of date. The arguments `chromium` and `webkit` also install these browsers.
import { execSync } from 'node:child_process'
import { existsSync, statSync } from 'node:fs'

const [major, minor] = process.versions.node.split('.').map(Number)
// Minor versions count only within major 20: 20.18 stops here, while 20.19 and 21.0 pass.
if (major < 20 || (major === 20 && minor < 19)) {
  console.error(`The shop needs Node 20.19 or later. This is Node ${process.versions.node}.`)
  process.exit(1)
}

/**
 * Throws if the command exits with an error, which ends the script unless the caller catches it.
 */
const run = command => execSync(command, { stdio: 'inherit' })
/**
 * A missing file counts as time 0, so without `node_modules` the libraries look older than the
 * lock file and get installed.
 */
const getChangeTime = file => (existsSync(file) ? statSync(file).mtimeMs : 0)
const hasProgram = program => {
  try {
    execSync(`command -v ${program}`, { stdio: 'ignore' })
    return true
  } catch {
    return false
  }
}

const areLibrariesOutdated = getChangeTime('node_modules/.package-lock.json') < getChangeTime('package-lock.json')
if (areLibrariesOutdated) run('npm ci --no-audit --no-fund --loglevel error')

const installPackages = packages => run(`apt-get update -qq && DEBIAN_FRONTEND=noninteractive apt-get install -y -qq ${packages}`)
/**
 * Windows has no `process.getuid`, so the result there is false instead of an exception.
 */
const canInstall = process.getuid?.() === 0 && hasProgram('apt-get')

if (process.argv.includes('chromium') && !process.env.CHROMIUM && !hasProgram('chromium')) {
  if (!canInstall) {
    console.error('This command needs Chromium. Install it, or set CHROMIUM to its path.')
    process.exit(1)
  }
  installPackages('chromium')
}

if (process.argv.includes('webkit') && !hasProgram('WebKitWebDriver')) {
  // Unlike Chromium, WebKit is optional: a missing permission or a failed installation ends in the
  // warning below, and the script still succeeds.
  try {
    if (!canInstall) throw new Error('only root can install it, on Debian')
    installPackages('--no-install-recommends webkit2gtk-driver xvfb')
  } catch ({ message }) {
    console.warn(`The journey in WebKit, the engine of the iPhone, will be skipped: ${message}.`)
  }
}
