import './standIns'
import { crossings, runCrossing } from './faults/crossings'
import { type Failure, failures } from './faults/failures'
import { type Fault, type Outcome, walkToOrder } from './faults/walk'
import { openFreshShop } from './freshShop'

// Makes purchases while one of their requests fails, or while something else happens in between (a crossing).
//   npm run faults                           each request in each way, and all crossings
//   npm run faults -- "status 500" pedido    those whose names contain both texts
//   npm run faults -- crossing               all crossings
const searchTexts = process.argv.slice(2)
const isRequested = (name: string) => searchTexts.every(text => name.includes(text))

/** Counts what went wrong in a purchase. The command fails if any of these numbers isn't 0. */
const countProblems = ({ stuckAt, isCartLost, orders, isFalseSuccess, wrongTotal, errors }: Outcome) => ({
  'customers who had to give up': Number(!!stuckAt),
  'lost carts': Number(isCartLost),
  'double orders': Math.max(0, orders - 1),
  'confirmed orders that don’t exist': Number(isFalseSuccess),
  'orders with another total than shown': Number(!!wrongTotal),
  'uncaught errors': errors.length,
})

/** Code, fonts and pictures can only be missing. The names of all other requests begin with a method, such as "POST ". */
function getPossibleFailures(request: string): Failure[] {
  const isFile = !request.includes(' ') || request.startsWith('code ')
  return isFile ? ['never arrives'] : (Object.keys(failures) as Failure[])
}

const shop = await openFreshShop()
const problemCounts: Record<string, number> = {}
const addProblems = (kind: string, count: number) => {
  problemCounts[kind] = (problemCounts[kind] ?? 0) + count
}

/** Makes a purchase, and prints its name, what the customer had to try and what went wrong. */
async function runPurchase(name: string, fault?: Fault, onRequest?: (name: string) => void) {
  const outcome = await walkToOrder(shop.browser, shop.address, fault, onRequest)
  const counts = Object.entries(countProblems(outcome))
  for (const [kind, count] of counts) addProblems(kind, count)
  const problems = counts.filter(([, count]) => count).map(([kind]) => kind.toUpperCase())
  const { recoveries, stuckAt, wrongTotal, errors } = outcome
  console.log([name, ...recoveries, ...problems, stuckAt, wrongTotal, ...errors].filter(Boolean).join(' | '))
}

async function runAndPrintCrossing(name: string) {
  const problem = await runCrossing(shop.browser, shop.address, name)
  addProblems('orders that differ from what was shown', Number(!!problem))
  console.log([`crossing: ${name}`, problem].filter(Boolean).join(' | '))
}

// the first purchase, without a fault, tells which requests there are
const requests = new Set<string>()
await runPurchase('nothing fails', undefined, name => requests.add(name))
const faults = [...requests]
  .filter(Boolean)
  .flatMap(request => getPossibleFailures(request).map(failure => ({ request, failure })))
  .filter(({ request, failure }) => isRequested(`${request} ${failure}`))
const crossingNames = Object.keys(crossings).filter(name => isRequested(`crossing: ${name}`))
console.log(`${faults.length} faults and ${crossingNames.length} crossings follow`)
if (!faults.length && !crossingNames.length) addProblems(`no fault and no crossing is called "${searchTexts.join(' ')}"`, 1)

// two purchases at a time
const queue = [
  ...faults.map(fault => () => runPurchase(`${fault.request}: ${fault.failure}`, fault)),
  ...crossingNames.map(name => () => runAndPrintCrossing(name)),
].values()
const workers = [1, 2].map(async () => {
  for (const runNext of queue) await runNext()
})
await Promise.all(workers)
await shop.close()

console.table(problemCounts)
process.exitCode = Object.values(problemCounts).some(Boolean) ? 1 : 0
