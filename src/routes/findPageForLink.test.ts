/*
 * Builds a sample link from each address pattern, looks up its page, then builds an address from
 * the result and looks that up too.
 */
import { expect, test } from 'vitest'
import { buildPageAddress } from './address'
import { findPageForLink } from './findPageForLink'
import { type PageName, pages } from './pages'

const addresses = Object.entries(pages).flatMap(([name, { address, link, endsAtReload }]) => {
  const isLinked = link !== false && !endsAtReload
  // "/live/:id" becomes "/live/serra%20%26%20cia", so the blank and the "&" must survive decoding
  // and encoding again.
  return [address]
    .flat()
    .map(pattern => ({ name, isLinked, path: pattern.replace(/#\w+/g, '7').replace(/:\w+/g, 'serra%20%26%20cia') }))
})

test.each(addresses)('$path opens $name, or nothing if no link may open that page', ({ name, isLinked, path }) => {
  const [page, params] = findPageForLink(new URL(path, location.origin)) ?? []
  expect(page === name).toBe(isLinked)
  if (page) expect(findPageForLink(new URL(buildPageAddress<PageName>(page, params!), location.origin))).toEqual([page, params])
})
