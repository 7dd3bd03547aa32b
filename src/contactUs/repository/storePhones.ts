/*
 * Requests the store's telephone numbers, reduces each entry to a title and a phone, and sorts
 * them by area code for the page's `Loader`.
 */
import { read } from '#/core/models/read'
import { get, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'

export const fetchStorePhones = () =>
  toResult(get(Environment.urlAux, '/places', { token: 'aux' }), answer =>
    answer.parseWholeList(parseStorePhone)?.sort(compareAreaCodes),
  )

type StorePhone = ReturnType<typeof parseStorePhone>

function parseStorePhone(json: unknown) {
  const { text } = read(json)
  return { title: text('title'), phone: text('phone') }
}

/**
 * The keys are compared as text, so "0800 …" with its key "800" stands after "(79) …" and before
 * "(81) …".
 */
const compareAreaCodes = (one: StorePhone, other: StorePhone) => (getSortKey(one.phone) < getSortKey(other.phone) ? -1 : 1)

/** Returns "11)" for "(11) 4000-0100", and "800" for "0800 …", which has no area code. */
const getSortKey = (phone: string) => phone.slice(1, 4)
