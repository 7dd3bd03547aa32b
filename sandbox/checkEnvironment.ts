import { defaults, environment } from './environment.ts'

type Settings = Record<string, string>

const service = /^https?:\/\/[^\s?#]*[^\s?#/]$/
const page = /^https?:\/\/\S+$/
const path = /^\/\S+$/
const host = /^https?:\/\/[^\s/?#]+$/

/** What a setting has to look like. The first line that fits its name holds; what fits none may be anything. */
const settingRules: [names: RegExp, form: RegExp, demand: string][] = [
  [/^URL_BASE_SOCKET$/, /^wss?:\/\/\S+$/, 'has to begin with "wss://"'],
  [
    /^MAP_TILES$/,
    /^(https:\/\/|\/[^/])(?=.*\{z\})(?=.*\{x\})(?=.*\{y\})/,
    'has to begin with "https://" and to hold {z}, {x} and {y}',
  ],
  [/^IMAGE_HOST$/, /^(https:\/\/|\/[^/])\S*[^\s/]$/, 'has to begin with "https://" and to end without "/"'],
  [/^PROMOTION_PAGE$|_PICTURE$/, path, 'has to begin with "/"'],
  [/^(URL_FREIGHT_DETAIL|CHAT_WEBHOOK|STORE_APP_LINK|WARRANTY_VIDEO)$|_PAGE$/, page, 'has to begin with "https://"'],
  // links of the store's site open the app's pages by their path
  [/^(STORE_WEB|SEARCH_SITE)_ADDRESS$/, host, 'has to begin with "https://" and to end with the host, without "/"'],
  [/^URL_|_BASE$/, service, 'has to begin with "https://" and to end without "/"'],
  [/^CIPHER_/, /^[!-~]{16}$/, 'has to have 16 characters'],
  [/^BILLET_ACCESS_CODE$/, /^[a-z0-9]{40}$/, 'has to have 40 lower-case letters and digits'],
  [/^SERVICE_DESK_CREDENTIALS$/, /^[^:]+:.+$/, 'has to read "user:password"'],
  [/_(TOKEN|KEY)$/, /^\S+$/, 'has to be one word'],
  [/^HOUSE_BRAND_/, /./, 'is empty'],
]

/** What slips into an address; the last one only where the app adds paths to it. */
const typingMistakes: [slip: RegExp, fault: string, form?: RegExp][] = [
  [/\s/, 'has a space inside: a comment begins with "#"'],
  [/^\w+:\/\/\w+:\/\//, 'begins with two addresses'],
  [/[;,]$/, 'ends with ";" or ","'],
  [/\?/, 'has a "?" inside: the app adds a path, and what it asks', service],
]

const isAddress = (value: string) => /^\w+:\/\//.test(value)
const isStandIn = (value: string) => /^\w+:\/\/[^/]+\.sandbox(\/|$)|^\/pictures(\/|$)/.test(value)
const isSecret = /^(BEARER|SEARCH_SECRET|MIXPANEL|CIPHER|BILLET|SERVICE_DESK)_/

function findSettingError(name: string, value: string) {
  if (name.startsWith('Line ')) return `${name} can't be read: it takes NAME=value or NAME="value"`
  if (!(name in defaults)) return `${name} is no setting: .env.example has them all`
  const [, form, demand] = settingRules.find(([names]) => names.test(name)) ?? []
  if (!form) return
  const isForAddress = demand?.startsWith('has to begin')
  const [, fault] = (isForAddress && typingMistakes.find(([slip, , only = form]) => only === form && slip.test(value))) || []
  if (fault) return `${name} ${fault}`
  if (!form.test(value) || (isAddress(value) && !URL.canParse(value))) return `${name} ${demand}`
}

/** Whether some service is the store's own. */
const hasRealService = (settings: Settings) => Object.values(settings).some(value => isAddress(value) && !isStandIn(value))

/** What still is the stand-ins' beside services of the store's own. */
export function findStandInSettings(settings: Settings) {
  const isTheirs = (name: string, value: string) => isStandIn(value) || (isSecret.test(name) && value === defaults[name])
  return hasRealService(settings) ? Object.keys(settings).filter(name => isTheirs(name, settings[name]!)) : []
}

/** A phone has no server of its own, and sends nothing in the clear. */
function findPhoneErrors(settings: Settings) {
  const all = 'STAND_INS=1 builds with them all the same'
  if (!hasRealService(settings)) return [`The store's services are missing, and a phone reaches no stand-ins: ${all}`]
  const standIns = findStandInSettings(settings)
  const open = Object.keys(settings).filter(name => /^(http|ws):/.test(settings[name]!))
  return [
    ...(standIns.length ? [`A phone reaches no stand-ins (${all}): ${standIns.join(', ')}`] : []),
    ...(open.length ? [`A phone wants "https://" and "wss://": ${open.join(', ')}`] : []),
  ]
}

/** What is wrong with the settings, in sentences. Values stay out of them: some are secret. */
export const findSettingErrors = (settings: Settings, isForPhone = false) => [
  ...Object.entries(settings).flatMap(([name, value]) => findSettingError(name, value) ?? []),
  ...(isForPhone ? findPhoneErrors(settings) : []),
]

/** Ends a command whose settings can't be right, before a customer finds out. */
export function checkEnvironment({ isForPhone = false } = {}) {
  const faults = findSettingErrors(environment, isForPhone)
  if (faults.length) {
    console.error(['\n  To put right in .env:', ...faults, ''].join('\n  '))
    process.exit(1)
  }
  const standIns = findStandInSettings(environment)
  if (standIns.length) console.log(`\n  Still those of the stand-ins: ${standIns.join(', ')}\n`)
  const inShell = Object.keys(defaults).filter(name => name in process.env)
  if (inShell.length) console.log(`\n  Only .env counts, not what the shell sets: ${inShell.join(', ')}\n`)
}
