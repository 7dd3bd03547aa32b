/*
 * Checks the encryption helpers against Node's own AES, which plays the part of the services, and
 * the network test against a faked browser. The keys and the vector are replaced before each test,
 * so both sides compute with the same known values.
 */
import { createCipheriv } from 'node:crypto'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { Environment } from '#/core/settings'
import { decrypted, decryptPartnerCode, encrypted, testNetwork } from './Functions'

/**
 * AES-128 takes keys and vectors of exactly 16 bytes, so each of these has 16 ASCII characters.
 */
const [login, general, link, vector] = ['login-key-000001', 'general-key-0001', 'link-key-0000001', 'vector-000000001'] as const

// The helpers read the settings at each call and not on import, so replacing the getters here is
// early enough.
beforeEach(() => {
  vi.spyOn(Environment, 'cipherLoginKey', 'get').mockReturnValue(login)
  vi.spyOn(Environment, 'cipherGeneralKey', 'get').mockReturnValue(general)
  vi.spyOn(Environment, 'cipherLinkKey', 'get').mockReturnValue(link)
  vi.spyOn(Environment, 'cipherIv', 'get').mockReturnValue(vector)
})

afterEach(() => {
  vi.restoreAllMocks()
  vi.unstubAllEnvs()
  vi.unstubAllGlobals()
})

/** Encrypts a text as the services do. */
function encryptAtService(mode: 'cbc' | 'ecb', key: string, text: string) {
  // ECB has no initialization vector, and Node expects null for it.
  const cipher = createCipheriv(`aes-128-${mode}`, key, mode === 'cbc' ? vector : null)
  return cipher.update(text, 'utf8', 'base64') + cipher.final('base64')
}

test('texts are encrypted and decrypted in the same way as at the services', () => {
  // The "ã" takes two bytes in UTF-8, so these 23 characters are 24 bytes. They fill more than one
  // block of 16, which also tests the chaining of CBC.
  const text = 'João, 16 letras ou mais'
  expect(encrypted(text)).toBe(encryptAtService('cbc', general, text))
  expect(encrypted(text, { islogin: true })).toBe(encryptAtService('cbc', login, text))
  expect(decrypted(encryptAtService('cbc', general, text))).toBe(text)
})

test.each(['no Base64!', 'AAAA', ''])('%j can’t be decrypted, which throws', text => {
  expect(() => decrypted(text)).toThrow()
  expect(() => decryptPartnerCode(text)).toThrow()
})

test('a partner’s code is decrypted from the path of a link', () => {
  // Many codes make it likely that "-" and "_" occur in the segments. `base64url` also leaves out
  // the "=" at the end, so decryption must do without it.
  for (let code = 0; code < 50; code++) {
    const segment = Buffer.from(encryptAtService('ecb', link, `parceiro-${code}`), 'base64').toString('base64url')
    expect(decryptPartnerCode(segment)).toBe(`parceiro-${code}`)
  }
})

// Any answer counts as network, even a status of 500. An offline phone gives false although this
// `fetch` would succeed.
test.each([
  ['the phone is offline', false, async () => new Response(), false],
  ['the server does not answer', true, () => Promise.reject(new TypeError()), false],
  ['the server answers', true, async () => new Response(null, { status: 500 }), true],
])('testNetwork() tells whether there is network if %s', async (_, onLine, fetch, expected) => {
  vi.stubEnv('MODE', 'production')
  vi.stubGlobal('fetch', fetch)
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(onLine)
  expect(await testNetwork()).toBe(expected)
})
