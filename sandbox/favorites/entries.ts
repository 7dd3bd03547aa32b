import { findProduct } from '../catalogue'

/** A product in a list or a kit: the same product has another code in each. */
export interface Entry {
  id: number
  product: number
  quantity: number
}

const all = new Map<number, Entry>()
let lastId = 77_000

export function addEntry(product: number, quantity = 1) {
  const entry: Entry = { id: ++lastId, product, quantity }
  all.set(entry.id, entry)
  return entry
}

export const findEntry = (id: number) => all.get(id)

export const getProduct = (entry: Entry) => findProduct(entry.product)!
