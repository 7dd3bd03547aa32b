/*
 * Runs the requested measurements one after another in a single shop and prints a table of medians
 * for each. The sandbox runs in this same process, so its latency can be set directly, and data
 * that a measurement adds to it stays for the following runs. `trips` is counted last, outside the
 * loop, because it has its own function and no repeated runs.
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
import { runOnFreshPhone } from './bench/tools'
import { countTrips } from './bench/trips'
import { workshop } from './bench/workshop'
import { openFreshShop } from './freshShop'

// Measures what customers notice on a slow phone: 390 x 844 pixels, and a CPU that is slowed down 4 times.
// `npm run bench` runs all measurements, `npm run bench -- start cart` only those with these names.
const measurements = { account, cart, delivery, favorites, listing, orders, payment, product, result, review, start, workshop }

/**
 * An odd number, so that the median is the figure of a real run: of 5 sorted values, the one at
 * index 2.
 */
const runCount = 5
/** How many milliseconds the services take for each answer. */
const latencies = [0, 100]
const requestedNames = process.argv.slice(2)
const isRequested = (name: string) => !requestedNames.length || requestedNames.includes(name)
const allNames = [...Object.keys(measurements), 'trips']
/**
 * Names are checked before the shop opens, so a typing error ends the script at once.
 */
const unknownNames = requestedNames.filter(name => !allNames.includes(name))
if (unknownNames.length) {
  console.error(`\n  There is no measurement "${unknownNames.join('", "')}". Choose from: ${allNames.join(', ')}.\n`)
  process.exit(1)
}

const shop = await openFreshShop()

for (const [name, measure] of Object.entries(measurements)) {
  if (!isRequested(name)) continue
  const figures: Record<string, Record<string, number>> = {}
  for (const latency of latencies) {
    sandbox.latency = latency
    const runs = []
    // Each run is awaited before the next starts, so that runs don't compete for the processor.
    for (let run = 0; run < runCount; run++) runs.push(await runOnFreshPhone(shop.browser, shop.address, measure))
    // The names come from the first run, so a measurement must return the same names in each run.
    for (const figure of Object.keys(runs[0]!)) {
      figures[figure] ??= {}
      figures[figure][`answers after ${latency} ms`] = round(getMedian(runs.map(run => run[figure]!)))
    }
  }
  console.log(`\n${name} (median of ${runCount} runs)`)
  console.table(figures)
}

if (isRequested('trips')) await countTrips(shop.browser, shop.address)

await shop.close()

function getMedian(values: number[]) {
  // Sorts in place, which is harmless for the fresh array from `map`. Without the comparison,
  // numbers would be sorted as text.
  return values.sort((one, other) => one - other)[Math.floor(values.length / 2)]!
}

function round(value: number) {
  // For example, 1234.6 becomes 1235, 45.67 becomes 46, and a layout shift of 0.01234 becomes
  // 0.012.
  return value >= 100 ? Math.round(value) : Number(value.toPrecision(2))
}
