import type { Page } from 'playwright-core'
import { buyAndPassSteps, signInAndOpenAccount } from './purchase'
import { type Measurement, type OpenShop, waitForPreloading } from './tools'

/** Measures how long the result of an order needs after the last answer that it depends on. */
export const result: Measurement = async open => {
  await (await signInAndOpenAccount(open)).close()
  return {
    'from the PIX code to the result': await measureResult(open, 'Pix', 'pix.sandbox/registro'),
    'from the billet to the result': await measureResult(open, 'Boleto', 'billet.sandbox'),
    'from the first card status to the result': await measureResult(open, '1111', 'card status'),
  }
}

/** Orders a product. `paymentMethod` is a part of the name of its button, `lastAnswer` a part of the request's address. */
async function measureResult(open: OpenShop, paymentMethod: string, lastAnswer: string) {
  const [shop, continueButton] = await buyAndPassSteps(open, 'CartPage', 'OrderSelectDeliveryPage')
  const on = (page: string) => shop.locator(`[data-page=${page}]`)
  await continueButton.tap()
  await on('Paymentpage').getByRole('button', { name: paymentMethod }).tap()
  if (lastAnswer === 'card status') {
    await on('SelectInstallmentsPage').getByRole('radio').first().check({ force: true })
    await on('SelectInstallmentsPage').getByRole('button', { name: 'Continuar' }).tap()
    await shop.getByLabel('Código de Segurança *').fill('739')
    await shop.keyboard.press('Enter')
  }
  const orderButton = on('OrderSummaryPage').getByRole('button', { name: 'Finalizar Compra' })
  await orderButton.waitFor()
  await waitForPreloading(shop)
  const time = measureTimeToResult(shop, lastAnswer)
  await orderButton.tap()
  const milliseconds = await time
  await shop.close()
  return milliseconds
}

const measureTimeToResult = (shop: Page, lastAnswer: string) =>
  shop.evaluate(async answerAddress => {
    performance.setResourceTimingBufferSize(10_000)
    let statusTime = 0
    // the browser measures when requests are answered, but not when a socket gets the status of a card
    window.WebSocket = class extends WebSocket {
      constructor(...address: ConstructorParameters<typeof WebSocket>) {
        super(...address)
        this.addEventListener('message', ({ data }) => {
          if (String(data).startsWith('MESSAGE')) statusTime = performance.now()
        })
      }
    }
    const paintTime = await window.bench.waitForPaint('[data-page=FinishOrderPage] main section')
    const requests = performance.getEntriesByType('resource').filter(({ name }) => name.includes(answerAddress))
    const lastRequest = requests.at(-1) as PerformanceResourceTiming | undefined
    return paintTime - (lastRequest?.responseEnd ?? statusTime)
  }, lastAnswer)
