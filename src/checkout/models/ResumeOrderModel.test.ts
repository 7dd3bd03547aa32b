import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { ShippingMessage } from '#/core/models/ShippingMessage'
import { ResumeOrderModel } from './ResumeOrderModel'

const summary = (resumoCheckOut: object) => ResumeOrderModel.fromJson({ resumoCheckOut }, 'carrinho')

test('the freight counts as calculated only when the service says so', () => {
  const said = [{ freteNaoCalculado: false }, { freteNaoCalculado: true }, {}].map(each => summary(each).isShippingCalculated)
  expect(said).toEqual([true, false, false])
})

test('priced delivery options stand before free ones', () => {
  const option = (tituloOpcao: string, valorOpcao: number, opcaoZuno = false) => ({ tituloOpcao, valorOpcao, opcaoZuno })
  const opcoesDeEntrega = [option('A', 10), option('B', 0, true), option('C', 0), option('D', 5, true), option('E', 7)]
  const resume = ResumeOrderModel.fromJson({ opcoesDeEntrega }, 'carrinho')
  expect(resume.deliveryOptions.map(each => each.titleOption).join('')).toBe('DAECB')
  expect([1, 5].map(resume.shippingZunoSelected)).toEqual([true, false])
  expect(resume.deliveryZunoOption?.titleOption).toBe('D')
})

test.each([
  [[true, true, false, false], 2],
  [[false, false, false, false], 12],
])('of plans without interest %j the longest has %i instalments', (flags, count) => {
  const parcelas = flags.map((exibirDetalhesParcela, i) => ({ exibirDetalhesParcela, quantidadeParcelas: i + 1 }))
  const resume = ResumeOrderModel.fromJson({ parcelas, resumoCheckOut: { quantidadeMaximaParcelas: 12 } }, 'carrinho')
  expect(resume.maximumNumberOfInterestFreeInstallments).toBe(count)
})

test('deliveries keep the order of their products, and read dates of either kind', () => {
  const entregas = [
    { dataMinimaEntrega: '10/05/2024', dataMaximaEntrega: '2024-05-12T00:00:00', itens: [{ idProduct: 7 }, { idProduct: 5 }] },
    { dataMinimaEntrega: '10/05/2024', itens: [{ quantity: 2 }, { idProduct: 6 }] },
  ]
  const { items, deliveries } = ResumeOrderModel.fromJson({ entregas }, 'carrinho')
  expect(items.map(item => item.productId)).toEqual([7, 5, 6])
  expect(deliveries[0]).toMatchObject({ minDate: new Date(2024, 4, 10), maxDate: new Date(2024, 4, 12) })
  expect(deliveries[1]).toMatchObject({ deliveryForecast: null, deliveryDate: null })
})

describe('on Monday, 6 May', () => {
  beforeEach(() => vi.useFakeTimers({ now: new Date(2024, 4, 6, 15), toFake: ['Date'] }))
  afterEach(() => vi.useRealTimers())

  test.each([
    ['carrinho', [5, 7], [5, 7], 'Chegará amanhã'],
    ['carrinho', [5, 6], [5, 6], 'Chegará ainda hoje'],
    ['ship', [5, 6], [5, 6], 'chegará hoje'],
    ['product', [5, 6], [5, 6], 'Receba ainda hoje'],
    ['orderShip', [5, 9], [5, 9], 'Previsão de entrega para quinta-feira'],
    ['carrinho', [5, 8], [5, 10], 'Chega entre quarta e sexta-feira'],
    ['carrinho', [5, 6], [5, 7], 'Chega entre hoje e amanhã'],
    ['carrinho', [5, 20], [5, 22], 'Chega entre os dias 20 e 22 de maio'],
    ['opcoes-entrega', [5, 30], [6, 3], 'Previsão de entrega entre os dias 30 de maio e 3 de junho'],
    ['orderShip', [5, 7], [5, 9], 'Chegará entre amanhã e quinta-feira'],
    ['opcoes-entrega', [5, 15], [5, 15], 'Chegará até o dia 15 de maio'],
    ['', [5, 13], [5, 13], 'Chegará até o dia 13 de maio'],
  ])('%s: from %j to %j is "%s"', (context, [minMonth, minDay], [maxMonth, maxDay], text) => {
    const message = new ShippingMessage(new Date(2024, minMonth! - 1, minDay), new Date(2024, maxMonth! - 1, maxDay), context)
    expect(`${message.deliveryForecast} ${message.deliveryDate}`).toBe(text)
  })
})
