/*
 * Runs the measurements named on the command line, or all of them, against one shop, and prints a
 * table for each. Every measurement is repeated at each latency of the sandbox, and the median of
 * its runs becomes one cell. The count of trips comes last, and prints its own lines.
 */
import './standIns'
import { sandbox } from '../sandbox'
import { account } from './bench/account'
import { cart } from './bench/cart'
import { delivery } from './bench/delivery'
import { favorites } from './bench/favorites'
import { listing } from './bench/listing'
import { orders } from './bench/orders'
import { payment } from './bench/payment'
import { product } from './bench/product'
import { result } from './bench/result'
import { review } from './bench/review'
import { start } from './bench/start'
import { onFreshPhone } from './bench/tools'
import { countTrips } from './bench/trips'
import { workshop } from './bench/workshop'
import { openFreshShop } from './freshShop'

// What a customer feels, on a phone of 390 x 844 with the CPU slowed 4 times. `npm run bench -- start` measures one of them.
const measurements = { account, cart, delivery, favorites, listing, orders, payment, product, result, review, start, workshop }

const runs = 2
const latencies = [0, 100]
const wanted = process.argv.slice(2)
const isWanted = (name: string) => !wanted.length || wanted.includes(name)
const names = [...Object.keys(measurements), 'trips']
const unknown = wanted.filter(name => !names.includes(name))
// A misspelt name ends the command here, before the shop is opened.
if (unknown.length) {
  console.error(`\n  No such measurement: ${unknown.join(', ')}. There are ${names.join(', ')}.\n`)
  process.exit(1)
}

const shop = await openFreshShop()

for (const [name, measure] of Object.entries(measurements)) {
  if (!isWanted(name)) continue
  const figures: Record<string, Record<string, number>> = {}
  for (const latency of latencies) {
    sandbox.latency = latency
    const results = []
    for (let run = 0; run < runs; run++) results.push(await onFreshPhone(shop.browser, shop.address, measure))
    // The first run provides the names of the rows, so every run must return the same figures.
    for (const figure of Object.keys(results[0]!)) {
      figures[figure] ??= {}
      figures[figure][`answers after ${latency} ms`] = rounded(median(results.map(result => result[figure]!)))
    }
  }
  console.log(`\n${name}: median of ${runs}`)
  console.table(figures)
}

if (isWanted('trips')) await countTrips(shop.browser, shop.address)

await shop.close()

/**
 * Sorts the given array in place, so callers pass a copy. Of two values it returns the larger: 80
 * and 120 give 120.
 */
function median(values: number[]) {
  return values.sort((one, other) => one - other)[Math.floor(values.length / 2)]!
}

/**
 * Keeps whole numbers from 100 on and two digits below: 1234.6 becomes 1235, and 0.0456 becomes
 * 0.046.
 */
function rounded(value: number) {
  return value >= 100 ? Math.round(value) : Number(value.toPrecision(2))
}
