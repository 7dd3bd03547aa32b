import { findProduct } from '../catalogue'

/** A product in a favourite list or a kit. The `id` belongs to the entry: the same product has another one in each list. */
export interface Entry {
  id: number
  product: number
  quantity: number
}

const entries = new Map<number, Entry>()
let lastId = 77_000

export function addEntry(product: number, quantity = 1) {
  const entry: Entry = { id: ++lastId, product, quantity }
  entries.set(entry.id, entry)
  return entry
}

export const findEntry = (id: number) => entries.get(id)

export const getProduct = (entry: Entry) => findProduct(entry.product)!
