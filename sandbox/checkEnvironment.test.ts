/*
 * Checks which settings are refused, with which message, and when a mix of sandbox and real
 * services is reported. Two complete sets feed the tests: `defaults`, which belongs to the
 * sandbox, and `real`, which is derived from it. Most cases change a few values of one set and
 * compare the full list of errors, so an additional error fails a test as well.
 */
import { expect, test } from 'vitest'
import { findSettingErrors, findStandInSettings } from './checkEnvironment'
import { defaults, parseSettings } from './environment'

/**
 * Replaces ".sandbox" first, so that a host ends in ".example"; the other replacement then changes
 * what is left, such as a secret with "sandbox" in it. Secrets have to change too, because one
 * that equals its default counts as the sandbox's.
 */
const real = Object.fromEntries(
  Object.entries(defaults).map(([name, value]) => [
    name,
    value
      .replace(/^\/pictures/, 'https://pictures.example')
      .replace('.sandbox', '.example')
      .replaceAll('sandbox', 'torvale'),
  ]),
)

// The port case fits the pattern for addresses and fails only in `URL.canParse`. A "?" is refused
// in URL_CHECKOUT, to which the app adds a path, but not in CHAT_WEBHOOK.
test.each([
  ['URL_CHEKOUT=https://checkout.example', 'URL_CHEKOUT is no setting'],
  ['URL_CHECKOUT: https://checkout.example/?key=s3cret', "Line 1 can't be read"],
  ['BEARER_TOKEN s3cret==\nURL_PIX=https://pix.example', "Line 1 can't be read"],
  ['# the keys\r\nBEARER_TOKEN="s3cret\r\nCIPHER_IV="1234567890123456"', "Line 2 can't be read"],
  ['\n export URL_CHECKOUT = https://checkout.example\r\n', undefined],
  ['URL_CHECKOUT=checkout.example', 'begin with "https://"'],
  ['URL_CHECKOUT=https://checkout.example/', 'end without "/"'],
  ['URL_CHECKOUT=https://checkout.example:port', 'begin with "https://"'],
  ['URL_CHECKOUT=', 'begin with "https://"'],
  ['URL_CHECKOUT=https://checkout.example/v1 // the new one', 'has a space inside'],
  ['URL_CHECKOUT=https://checkout.example/v1?key=s3cret', 'has a "?" inside'],
  ['URL_CHECKOUT=https://https://checkout.example', 'two addresses'],
  ['URL_CHECKOUT="https://checkout.example",', "Line 1 can't be read"],
  ['URL_CHECKOUT=https://checkout.example;', 'ends with ";"'],
  ['PRIVACY_POLICY_PAGE=https://www.torvale.example/privacidade,', 'ends with ";" or ","'],
  ['URL_CHECKOUT=http://localhost:9000/api', undefined],
  ['URL_FREIGHT_DETAIL=https://freight.example/frete/', undefined],
  ['CHAT_WEBHOOK=https://chat.example/?key=a', undefined],
  ['URL_BASE_SOCKET=https://status.example', 'begin with "wss://"'],
  ['STORE_WEB_ADDRESS=www.torvale.example', 'begin with "https://"'],
  ['STORE_WEB_ADDRESS=https://www.torvale.example/loja', 'end with the host'],
  ['IMAGE_HOST=http://pictures.example', 'begin with "https://"'],
  ['IMAGE_HOST=https://pictures.example/', 'end without "/"'],
  ['MAP_TILES=https://map.example/{z}/{x}/{y}.png?key=a', undefined],
  ['MAP_TILES=https://map.example', 'hold {z}, {x} and {y}'],
  ['PROMOTION_PAGE=torvale-premiada', 'begin with "/"'],
  ['CIPHER_IV=123456789012345', '16 characters'],
  ['CIPHER_IV=1234567890#23456', '16 characters'],
  ['CIPHER_IV="1234567890#23456" # of both', undefined],
  ['CIPHER_IV=á234567890123456', '16 characters'],
  ['BEARER_TOKEN=Bearer s3cret', 'one word'],
  ['VIDEO_APP_ID=', undefined],
])('the text %j gives the error %j', (text, expectedError) => {
  // `real` has no errors of its own, so whatever is found comes from the text.
  const errors = findSettingErrors({ ...real, ...parseSettings(text) })
  expect(errors).toEqual(expectedError ? [expect.stringContaining(expectedError)] : [])
  expect(errors.join()).not.toContain('s3cret')
})

test('the installed app can only be built with real services and encrypted connections', () => {
  expect(findSettingErrors(defaults)).toEqual([])
  expect(findSettingErrors(real, true)).toEqual([])
  // Without any real service there is one general message instead of a list of all settings.
  expect(findSettingErrors(defaults, true)).toEqual([expect.stringContaining('services are missing')])
  const { CIPHER_IV, IMAGE_HOST, URL_PIX } = defaults
  // The names in the message keep the order of `defaults`, since overwriting a key in a spread
  // doesn't move it.
  const mixed = { ...real, CIPHER_IV, IMAGE_HOST, URL_PIX, URL_OUTLET: 'http://outlet.example' } as typeof defaults
  expect(findSettingErrors(mixed, true)).toEqual([
    expect.stringMatching(/stand-ins.*: URL_PIX, CIPHER_IV, IMAGE_HOST$/),
    expect.stringMatching(/"https:\/\/".*: URL_OUTLET$/),
  ])
})

test('settings of the stand-ins are reported only if other settings belong to real services', () => {
  expect(findStandInSettings(defaults)).toEqual([])
  expect(findStandInSettings(real)).toEqual([])
  expect(findStandInSettings({ ...real, URL_PIX: defaults.URL_PIX!, CIPHER_IV: defaults.CIPHER_IV! })).toEqual([
    'URL_PIX',
    'CIPHER_IV',
  ])
})
