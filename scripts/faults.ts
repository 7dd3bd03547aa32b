import './standIns'
import { crossings, runCrossing } from './faults/crossings'
import { type Failure, failures } from './faults/failures'
import { type Fault, type Outcome, walk } from './faults/walk'
import { openFreshShop } from './freshShop'

// What becomes of a purchase while one of its requests fails, or while something else crosses it. `npm run faults` tries
// every request in every way and all crossings, `npm run faults -- "status 500" pedido` those whose names hold all the words,
// `npm run faults -- crossing` all crossings.
const searchWords = process.argv.slice(2)
const isWanted = (name: string) => searchWords.every(word => name.includes(word))

/** All must be 0. */
const countProblems = ({ stuck, isCartLost, orders, isFalseSuccess, wrongTotal, errors }: Outcome) => ({
  'stuck pages': Number(!!stuck),
  'lost carts': Number(isCartLost),
  'double orders': Math.max(0, orders - 1),
  'false successes': Number(isFalseSuccess),
  'orders at another total': Number(!!wrongTotal),
  'errors that nobody caught': errors.length,
})

/** A file either comes or doesn't. */
const getPossibleFailures = (request: string) =>
  / /.test(request) && !request.startsWith('code ') ? (Object.keys(failures) as Failure[]) : (['never arrives'] as const)

const shop = await openFreshShop()
const total: Record<string, number> = {}

async function runWalk(name: string, fault?: Fault, onRequest?: (name: string) => void) {
  const outcome = await walk(shop.browser, shop.address, fault, onRequest)
  const faults = Object.entries(countProblems(outcome))
  for (const [kind, count] of faults) total[kind] = (total[kind] ?? 0) + count
  const found = faults.filter(([, count]) => count).map(([kind]) => kind.toUpperCase())
  console.log(
    [name, ...outcome.recoveries, ...found, outcome.stuck, outcome.wrongTotal, ...outcome.errors].filter(Boolean).join(' | '),
  )
}

const requests = new Set<string>()
await runWalk('nothing fails', undefined, name => requests.add(name))
const faults = [...requests]
  .filter(Boolean)
  .flatMap(request => getPossibleFailures(request).map(failure => ({ request, failure })))
  .filter(({ request, failure }) => isWanted(`${request} ${failure}`))
console.log(`${faults.length} faults`)

const crossed = Object.keys(crossings).filter(name => isWanted(`crossing: ${name}`))
if (!faults.length && !crossed.length) total[`nothing is called "${searchWords.join(' ')}"`] = 1

async function tryCrossing(name: string) {
  const fault = await runCrossing(shop.browser, shop.address, name)
  total['orders that nobody has seen'] = (total['orders that nobody has seen'] ?? 0) + Number(!!fault)
  console.log([`crossing: ${name}`, fault].filter(Boolean).join(' | '))
}

const queue = [
  ...faults.map(fault => () => runWalk(`${fault.request}: ${fault.failure}`, fault)),
  ...crossed.map(name => () => tryCrossing(name)),
].values()
const walkers = [1, 2].map(async () => {
  for (const next of queue) await next()
})
await Promise.all(walkers)
await shop.close()

console.table(total)
process.exitCode = Object.values(total).some(Boolean) ? 1 : 0
