import { readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { getAddressPatterns } from '#/routes/address'
import { type PageName, pages } from '#/routes/pages'

const manifest = readFileSync('android/app/src/main/AndroidManifest.xml', 'utf8')
const findValues = (attribute: string) =>
  [...manifest.matchAll(RegExp(`android:${attribute}="(.*?)"`, 'g'))].map(([, value]) => value!)
const claimedPrefixes = findValues('pathPrefix')

/** Returns "/carrinho" if "/carrinho" itself opens a page, and "/produto/" if the address must go on, as in "/produto/1001". */
function toPrefix(firstWord: string, addresses: string[]) {
  const isWholeAddress = addresses.some(address => address.split('?')[0] === `/${firstWord}`)
  return isWholeAddress ? `/${firstWord}` : `/${firstWord}/`
}

test('Android opens the app for the links that the app knows, and the browser for all others', () => {
  const names = (Object.keys(pages) as PageName[]).filter(name => pages[name].link !== false && !pages[name].endsAtReload)
  // `DeepLinkConfiguration.ts` reads the last two itself
  const addresses = [...names.flatMap(getAddressPatterns), '/parceiro/:code', '/preco-exclusivo']
  const firstWords = new Set(addresses.map(address => address.split(/[/?]/)[1]!))
  // the store's site has its privacy policy at "/privacidade"
  firstWords.delete('privacidade')
  const expectedPrefixes = [...firstWords].map(word => toPrefix(word, addresses))
  expect(claimedPrefixes.toSorted()).toEqual([...expectedPrefixes, '/privacidade/cancelar-conta'].toSorted())
  expect(findValues('path')).toEqual(['/', '']) // the home

  for (const sitePage of ['/boletos/9104216.pdf', '/ajuda', '/ofertas', '/privacidade'])
    expect(claimedPrefixes.filter(prefix => sitePage.startsWith(prefix))).toEqual([])
})
