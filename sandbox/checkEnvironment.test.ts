import { expect, test } from 'vitest'
import { faultsOf, standInsAmong } from './checkEnvironment'
import { defaults } from './environment'

const real = Object.fromEntries(
  Object.entries(defaults).map(([name, value]) => [
    name,
    value
      .replace(/^\/pictures/, 'https://pictures.example')
      .replace('.sandbox', '.example')
      .replaceAll('sandbox', 'torvale'),
  ]),
)

test.each([
  ['URL_CHEKOUT', 'https://checkout.example', 'URL_CHEKOUT is no setting'],
  ['BEARER_TOKEN s3cret\nURL_PIX', 'https://pix.example', 'BEARER_TOKEN lacks a "="'],
  ['URL_CHECKOUT', 'checkout.example', 'begin with "https://"'],
  ['URL_CHECKOUT', 'https://checkout.example/', 'end without "/"'],
  ['URL_CHECKOUT', 'https://checkout.example:port', 'begin with "https://"'],
  ['URL_CHECKOUT', '', 'begin with "https://"'],
  ['URL_CHECKOUT', 'http://localhost:9000/api', undefined],
  ['URL_FREIGHT_DETAIL', 'https://freight.example/frete/', undefined],
  ['CHAT_WEBHOOK', 'https://chat.example/?key=a', undefined],
  ['URL_BASE_SOCKET', 'https://status.example', 'begin with "wss://"'],
  ['STORE_WEB_ADDRESS', 'www.torvale.example', 'begin with "https://"'],
  ['IMAGE_HOST', 'http://pictures.example', 'begin with "https://"'],
  ['IMAGE_HOST', 'https://pictures.example/', 'end without "/"'],
  ['MAP_TILES', 'https://map.example/{z}/{x}/{y}.png?key=a', undefined],
  ['PROMOTION_PAGE', 'torvale-premiada', 'begin with "/"'],
  ['CIPHER_IV', '123456789012345', '16 characters'],
  ['CIPHER_IV', 'á234567890123456', '16 characters'],
  ['BEARER_TOKEN', '', 'is empty'],
  ['VIDEO_APP_ID', '', undefined],
])('%s=%s', (name, value, fault) => {
  const faults = faultsOf({ ...real, [name]: value })
  expect(faults).toEqual(fault ? [expect.stringContaining(fault)] : [])
  expect(faults.join()).not.toContain('s3cret')
})

test('a phone is built with services that it reaches, over lines that nobody reads', () => {
  expect(faultsOf(defaults)).toEqual([])
  expect(faultsOf(real, true)).toEqual([])
  const mixed = { ...real, IMAGE_HOST: '/pictures', URL_PIX: 'https://pix.sandbox', URL_OUTLET: 'http://outlet.example' }
  expect(faultsOf(mixed, true)).toEqual([
    expect.stringMatching(/no stand-ins.*: IMAGE_HOST, URL_PIX$/),
    expect.stringMatching(/"https:\/\/".*: URL_OUTLET$/),
  ])
})

test('what is left of the stand-ins is named only beside real services', () => {
  expect(standInsAmong(defaults)).toEqual([])
  expect(standInsAmong(real)).toEqual([])
  expect(standInsAmong({ ...real, URL_PIX: 'https://pix.sandbox', CIPHER_IV: defaults.CIPHER_IV! })).toEqual([
    'CIPHER_IV',
    'URL_PIX',
  ])
})
