/*
 * Checks the texts that `getDeliveryForecast` returns, without rendering anything. Each row
 * combines a payment type, a delivery time, fields of the order and the service's delivery data
 * with the expected words, where an empty list means no forecast.
 */
import { expect, test } from 'vitest'
import type { CheckoutController } from '#/checkout/controllers/CheckoutController'
import { ChosenDeliveryModel } from '#/checkout/models/orderSummary/ChosenDeliveryModel'
import { getDeliveryForecast } from './DateDisplayText'

/**
 * Both values are 5 March 2040, once with the year first and once with the day first, so the rows
 * also cover the parsing of both notations.
 */
const dates = { dataMinimaEntrega: '2040-03-05', dataMaximaEntrega: '05/03/2040' }
const canBeExpress = { isEligibleZunoDelivery: true, exibitionDate: '' }

test.each([
  ['an ordinary delivery has a date', 'PX', null, {}, { ...dates, diasUteis: 2 }, ['Chegará até o dia', '5 de março']],
  ['paid by billet, it only has working days', 'B', null, {}, { ...dates, diasUteis: 1 }, ['Entrega em até', '1 dias úteis']],
  ['a delivery without both dates has no forecast', 'PX', null, {}, { dataMinimaEntrega: '2040-03-05' }, []],
  ['express without a day arrives today', 'PX', 3, { ...canBeExpress, isZunoDelivery: true }, dates, ['Chegará', 'ainda hoje']],
  ['if express is possible, the service’s text counts', 'B', 3, { ...canBeExpress, exibitionDate: 'Amanhã' }, dates, ['Amanhã']],
  ['if express is possible: one day', 'B', 1, canBeExpress, { ...dates, diasUteis: 9 }, ['Previsão em até', '1 dia útil']],
  ['if express is possible: several days', 'PX', 2, canBeExpress, dates, ['Previsão em até', '2 dias úteis']],
  ['if express is possible, but no time is known: no forecast', 'PX', null, canBeExpress, dates, []],
])('%s', (_, paymentType, deliveryTime, resumeOrderModel, delivery, words) => {
  // `deliveryTime` comes after the spread, so the row's own column decides it. The cast is needed
  // because the object has just the two fields that the function reads.
  const checkout = { paymentType, resumeOrderModel: { ...resumeOrderModel, deliveryTime } } as unknown as CheckoutController
  expect(getDeliveryForecast(checkout, ChosenDeliveryModel.fromJson(delivery))).toEqual(words)
})
