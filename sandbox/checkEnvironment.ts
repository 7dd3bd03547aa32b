import { defaults, environment } from './environment.ts'

type Settings = Record<string, string>

const service = /^https?:\/\/[^\s?#]*[^\s?#/]$/
const page = /^https?:\/\/\S+$/
const path = /^\/\S+$/

/** What a setting has to look like. The first line that fits its name holds; what fits none may be anything. */
const forms: [names: RegExp, form: RegExp, demand: string][] = [
  [/^URL_BASE_SOCKET$/, /^wss?:\/\/\S+$/, 'has to begin with "wss://"'],
  [/^(IMAGE_HOST|MAP_TILES)$/, /^(https:\/\/|\/[^/])\S*[^\s/]$/, 'has to begin with "https://" and to end without "/"'],
  [/^PROMOTION_PAGE$|_PICTURE$/, path, 'has to begin with "/"'],
  [/^(URL_FREIGHT_DETAIL|CHAT_WEBHOOK|STORE_APP_LINK|WARRANTY_VIDEO)$|_PAGE$/, page, 'has to begin with "https://"'],
  [/^URL_|_BASE$|_ADDRESS$/, service, 'has to begin with "https://" and to end without "/"'],
  [/^CIPHER_/, /^[!-~]{16}$/, 'has to have 16 characters'],
  [/^BILLET_ACCESS_CODE$/, /^[a-z0-9]{40}$/, 'has to have 40 lower-case letters and digits'],
  [/^SERVICE_DESK_CREDENTIALS$/, /^[^:]+:.+$/, 'has to read "user:password"'],
  [/_(TOKEN|KEY|ONE|TWO)$/, /./, 'is empty'],
]

const isAddress = (value: string) => /^\w+:\/\//.test(value)
const isStandIn = (value: string) => /^\w+:\/\/[^/]+\.sandbox(\/|$)|^\/pictures(\/|$)/.test(value)

function faultOf(name: string, value: string) {
  // where a line has no "=" its value belongs to the name, and may be a secret
  const [word, rest] = name.split(/\s/)
  if (!(name in defaults)) return rest ? `${word} lacks a "="` : `${word} is no setting: .env.example has them all`
  const [, form, demand] = forms.find(([names]) => names.test(name)) ?? []
  return form && !(form.test(value) && (URL.canParse(value) || !isAddress(value))) ? `${name} ${demand}` : undefined
}

/** A phone has no server of its own, and sends nothing in the clear. */
function faultsOnPhone(settings: Settings) {
  const named = (isWrong: (value: string) => boolean) => Object.keys(settings).filter(name => isWrong(settings[name]!))
  const standIns = named(isStandIn)
  const open = named(value => /^(http|ws):/.test(value))
  return [
    ...(standIns.length
      ? [`A phone reaches no stand-ins (STAND_INS=1 builds with them all the same): ${standIns.join(', ')}`]
      : []),
    ...(open.length ? [`A phone wants "https://" and "wss://": ${open.join(', ')}`] : []),
  ]
}

/** What is wrong with the settings, in sentences. Values stay out of them: some are secret. */
export const faultsOf = (settings: Settings, isForPhone = false) => [
  ...Object.entries(settings).flatMap(([name, value]) => faultOf(name, value) ?? []),
  ...(isForPhone ? faultsOnPhone(settings) : []),
]

const isSecret = /^(BEARER|SEARCH_SECRET|MIXPANEL|CIPHER|BILLET|SERVICE_DESK)_/

/** What still is the stand-ins' beside services of the store's own. */
export function standInsAmong(settings: Settings) {
  const isMixed = Object.values(settings).some(value => isAddress(value) && !isStandIn(value))
  const isTheirs = (name: string, value: string) => isStandIn(value) || (isSecret.test(name) && value === defaults[name])
  return isMixed ? Object.keys(settings).filter(name => isTheirs(name, settings[name]!)) : []
}

/** Ends a command whose settings can't be right, before a customer finds out. */
export function checkEnvironment({ isForPhone = false } = {}) {
  const faults = faultsOf(environment, isForPhone)
  if (faults.length) {
    console.error(['\n  To put right in .env:', ...faults, ''].join('\n  '))
    process.exit(1)
  }
  const standIns = standInsAmong(environment)
  if (standIns.length) console.log(`\n  Still those of the stand-ins: ${standIns.join(', ')}\n`)
}
