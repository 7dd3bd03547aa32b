import { expect, test } from 'vitest'
import type { CheckoutController } from '#/checkout/controllers/CheckoutController'
import { ChosenDeliveryModel } from '#/checkout/models/orderSummary/ChosenDeliveryModel'
import { getDeliveryForecast } from './DateDisplayText'

const far = { dataMinimaEntrega: '2040-03-05', dataMaximaEntrega: '05/03/2040' }
const eligible = { isEligibleZunoDelivery: true, exibitionDate: '' }

test.each([
  ['the dates of the delivery', 'PX', null, {}, { ...far, diasUteis: 2 }, ['Chegará até o dia', '5 de março']],
  ['a billet counts from its payment', 'B', null, {}, { ...far, diasUteis: 1 }, ['Entrega em até', '1 dias úteis']],
  ['no dates', 'PX', null, {}, { dataMinimaEntrega: '2040-03-05' }, []],
  ['express chosen, its day unknown', 'PX', 3, { ...eligible, isZunoDelivery: true }, far, ['Chegará', 'ainda hoje']],
  ['express on offer: the text of the service', 'B', 3, { ...eligible, exibitionDate: 'Amanhã' }, far, ['Amanhã']],
  ['express on offer, one day', 'B', 1, eligible, { ...far, diasUteis: 9 }, ['Previsão em até', '1 dia útil']],
  ['express on offer, more days', 'PX', 2, eligible, far, ['Previsão em até', '2 dias úteis']],
  ['express on offer, nothing known', 'PX', null, eligible, far, []],
])('%s', (_, paymentType, deliveryTime, resumeOrderModel, delivery, words) => {
  const checkout = { paymentType, resumeOrderModel: { ...resumeOrderModel, deliveryTime } } as unknown as CheckoutController
  expect(getDeliveryForecast(checkout, ChosenDeliveryModel.fromJson(delivery))).toEqual(words)
})
