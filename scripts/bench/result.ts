import type { Page } from 'playwright-core'
import { buyUpTo, openAccount } from './purchase'
import type { Measurement, OpenShop } from './tools'

/** From the last answer that the result of an order needs until that result is painted. */
export const result: Measurement = async open => {
  await (await openAccount(open)).close()
  return {
    'PIX code to the result': await buy(open, 'Pix', 'pix.sandbox/registro'),
    'billet to the result': await buy(open, 'Boleto', 'billet.sandbox'),
    'first card status to the result': await buy(open, '1111', 'card status'),
  }
}

async function buy(open: OpenShop, way: string, lastAnswer: string) {
  const [shop, goOn] = await buyUpTo(open, 'CartPage', 'OrderSelectDeliveryPage')
  const on = (page: string) => shop.locator(`[data-page=${page}]`)
  await goOn.tap()
  await on('Paymentpage').getByRole('button', { name: way }).tap()
  if (lastAnswer === 'card status') {
    await on('SelectInstallmentsPage').getByRole('radio').first().check({ force: true })
    await on('SelectInstallmentsPage').getByRole('button', { name: 'Continuar' }).tap()
    await shop.getByLabel('Código de Segurança *').fill('739')
    await shop.keyboard.press('Enter')
  }
  const order = on('OrderSummaryPage').getByRole('button', { name: 'Finalizar Compra' })
  await order.waitFor()
  // the code of the result comes while nothing else is to be done
  await shop.waitForTimeout(2000)
  const time = untilResult(shop, lastAnswer)
  await order.tap()
  const figure = await time
  await shop.close()
  return figure
}

const untilResult = (shop: Page, lastAnswer: string) =>
  shop.evaluate(async place => {
    performance.setResourceTimingBufferSize(10_000)
    let statusAt = 0
    // the card's status comes over a socket, which the browser doesn't time
    window.WebSocket = class extends WebSocket {
      constructor(...address: ConstructorParameters<typeof WebSocket>) {
        super(...address)
        this.addEventListener('message', ({ data }) => {
          if (String(data).startsWith('MESSAGE')) statusAt = performance.now()
        })
      }
    }
    const paintedAt = await window.bench.painted('[data-page=FinishOrderPage] main section')
    const answers = performance.getEntriesByType('resource').filter(({ name }) => name.includes(place))
    return paintedAt - ((answers.at(-1) as PerformanceResourceTiming | undefined)?.responseEnd ?? statusAt)
  }, lastAnswer)
