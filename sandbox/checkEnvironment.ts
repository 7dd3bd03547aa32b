import { defaults, environment } from './environment.ts'

type Settings = Record<string, string>

const serviceAddress = /^https?:\/\/[^\s?#]*[^\s?#/]$/
const pageAddress = /^https?:\/\/\S+$/
const path = /^\/\S+$/
const siteAddress = /^https?:\/\/[^\s/?#]+$/

/** The form that a setting must have. Only the first rule for its name counts. A setting without a rule may have any value. */
const settingRules: [names: RegExp, form: RegExp, requirement: string][] = [
  [/^URL_BASE_SOCKET$/, /^wss?:\/\/\S+$/, 'has to begin with "wss://"'],
  [
    /^MAP_TILES$/,
    /^(https:\/\/|\/[^/])(?=.*\{z\})(?=.*\{x\})(?=.*\{y\})/,
    'has to begin with "https://" and to hold {z}, {x} and {y}',
  ],
  [/^IMAGE_HOST$/, /^(https:\/\/|\/[^/])\S*[^\s/]$/, 'has to begin with "https://" and to end without "/"'],
  [/^PROMOTION_PAGE$|_PICTURE$/, path, 'has to begin with "/"'],
  [/^(URL_FREIGHT_DETAIL|CHAT_WEBHOOK|STORE_APP_LINK|WARRANTY_VIDEO)$|_PAGE$/, pageAddress, 'has to begin with "https://"'],
  // without a path, because the app finds the page for a link of the store's site by everything after the host
  [/^(STORE_WEB|SEARCH_SITE)_ADDRESS$/, siteAddress, 'has to begin with "https://" and to end with the host, without "/"'],
  [/^URL_|_BASE$/, serviceAddress, 'has to begin with "https://" and to end without "/"'],
  [/^CIPHER_/, /^[!-~]{16}$/, 'has to have 16 characters'],
  [/^BILLET_ACCESS_CODE$/, /^[a-z0-9]{40}$/, 'has to have 40 lower-case letters and digits'],
  [/^SERVICE_DESK_CREDENTIALS$/, /^[^:]+:.+$/, 'has to read "user:password"'],
  [/_(TOKEN|KEY)$/, /^\S+$/, 'has to be one word'],
  [/^HOUSE_BRAND_/, /./, 'is empty'],
]

/** Frequent typing mistakes in addresses. The last one only matters if the app adds a path to the address. */
const typingMistakes: [mistake: RegExp, message: string, onlyForm?: RegExp][] = [
  [/\s/, 'has a space inside: a comment begins with "#"'],
  [/^\w+:\/\/\w+:\/\//, 'begins with two addresses'],
  [/[;,]$/, 'ends with ";" or ","'],
  [/\?/, 'has a "?" inside: the app adds a path, and what it asks', serviceAddress],
]

const isAddress = (value: string) => /^\w+:\/\//.test(value)
const isStandIn = (value: string) => /^\w+:\/\/[^/]+\.sandbox(\/|$)|^\/pictures(\/|$)/.test(value)
const isSecret = /^(BEARER|SEARCH_SECRET|MIXPANEL|CIPHER|BILLET|SERVICE_DESK)_/

const findTypingMistake = (value: string, form: RegExp) =>
  typingMistakes.find(([mistake, , onlyForm = form]) => onlyForm === form && mistake.test(value))?.[1]

/** Returns what is wrong with a setting. Undefined if it is valid. */
function findSettingError(name: string, value: string) {
  if (name.startsWith('Line ')) return `${name} can't be read: it takes NAME=value or NAME="value"`
  if (!(name in defaults)) return `${name} is no setting: .env.example has them all`
  const [, form, requirement] = settingRules.find(([names]) => names.test(name)) ?? []
  if (!form) return
  const isForAddress = requirement?.startsWith('has to begin')
  const typingMistake = isForAddress && findTypingMistake(value, form)
  if (typingMistake) return `${name} ${typingMistake}`
  const isInvalidUrl = isAddress(value) && !URL.canParse(value)
  if (!form.test(value) || isInvalidUrl) return `${name} ${requirement}`
}

/** Returns true if at least one setting is the address of a real service. */
const hasRealService = (settings: Settings) => Object.values(settings).some(value => isAddress(value) && !isStandIn(value))

/** Returns the settings that still belong to the stand-ins although others belong to real services. */
export function findStandInSettings(settings: Settings) {
  if (!hasRealService(settings)) return []
  return Object.keys(settings).filter(name => {
    const isDefaultSecret = isSecret.test(name) && settings[name] === defaults[name]
    return isStandIn(settings[name]!) || isDefaultSecret
  })
}

/** The installed app has no server of its own, so it can't reach the stand-ins. It also needs encrypted connections. */
function findPhoneErrors(settings: Settings) {
  const hint = 'STAND_INS=1 builds with them all the same'
  if (!hasRealService(settings)) return [`The store's services are missing, and a phone reaches no stand-ins: ${hint}`]
  const standIns = findStandInSettings(settings)
  const unencrypted = Object.keys(settings).filter(name => /^(http|ws):/.test(settings[name]!))
  return [
    ...(standIns.length ? [`A phone reaches no stand-ins (${hint}): ${standIns.join(', ')}`] : []),
    ...(unencrypted.length ? [`A phone wants "https://" and "wss://": ${unencrypted.join(', ')}`] : []),
  ]
}

/** Returns a sentence for each wrong setting. The sentences never contain a value, because some values are secret. */
export const findSettingErrors = (settings: Settings, isForPhone = false) => [
  ...Object.entries(settings).flatMap(([name, value]) => findSettingError(name, value) ?? []),
  ...(isForPhone ? findPhoneErrors(settings) : []),
]

/** Ends the command (exit code 1) if a setting is wrong. Otherwise only prints warnings. */
export function checkEnvironment({ isForPhone = false } = {}) {
  const errors = findSettingErrors(environment, isForPhone)
  if (errors.length) {
    console.error(['\n  To put right in .env:', ...errors, ''].join('\n  '))
    process.exit(1)
  }
  const standIns = findStandInSettings(environment)
  if (standIns.length) console.log(`\n  Still those of the stand-ins: ${standIns.join(', ')}\n`)
  const shellVariables = Object.keys(defaults).filter(name => name in process.env)
  if (shellVariables.length) console.log(`\n  Only .env counts, not what the shell sets: ${shellVariables.join(', ')}\n`)
}
