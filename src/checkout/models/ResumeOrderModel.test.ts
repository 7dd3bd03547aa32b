import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { ShippingMessage } from '#/core/models/ShippingMessage'
import { ResumeOrderModel } from './ResumeOrderModel'

const summary = (resumoCheckOut: object) => ResumeOrderModel.fromJson({ resumoCheckOut }, 'carrinho')

test('the freight counts as calculated only when the service says so', () => {
  const summaries = [{ freteNaoCalculado: false }, { freteNaoCalculado: true }, {}]
  expect(summaries.map(each => summary(each).isShippingCalculated)).toEqual([true, false, false])
})

test('an unreadable total throws, so that no order seems to be free, and a missing total is 0', () => {
  expect(summary({ valorTotalVista: '199.90' })).toMatchObject({ totalValue: 199.9, totalValueDeadline: 0 })
  expect(() => summary({ valorTotalVista: 'a combinar' })).toThrow()
})

test('an unknown delivery option is not offered, because it would be ordered and charged as the ordinary one', () => {
  const entregas = (day: string, valorEntrega: number) => [
    { dataMinimaEntrega: `2026-10-${day}`, dataMaximaEntrega: `2026-10-${day}`, valorEntrega },
  ]
  const opcoesDeEntrega = [
    { tituloOpcao: 'Entrega Agendada', valorOpcao: 4.9, entregas: entregas('20', 4.9) },
    { tituloOpcao: 'Entrega Única', valorOpcao: 13.31, entregas: entregas('12', 13.31) },
    { tituloOpcao: 'Entrega Zuno', valorOpcao: 20, opcaoZuno: true, entregas: entregas('09', 20) },
  ]
  const resume = ResumeOrderModel.fromJson({ opcoesDeEntrega, entregas: entregas('12', 13.31) }, 'opcoes-entrega')
  expect(resume.deliveryOptions.map(option => option.titleOption)).toEqual(['Entrega Zuno', 'Entrega Única'])
})

test('priced delivery options come before free ones, with express first among the priced and last among the free ones', () => {
  const option = (tituloOpcao: string, valorOpcao: number, opcaoZuno = false) => ({ tituloOpcao, valorOpcao, opcaoZuno })
  const opcoesDeEntrega = [option('A', 10), option('B', 0, true), option('C', 0), option('D', 5, true), option('E', 7)]
  const resume = ResumeOrderModel.fromJson({ opcoesDeEntrega }, 'carrinho')
  expect(resume.deliveryOptions.map(each => each.titleOption).join('')).toBe('DAECB')
  expect(resume.deliveryZunoOption?.titleOption).toBe('D')
})

const marked = (exibirDetalhesParcela: boolean) => ({ exibirDetalhesParcela })
const withInterest = (porcentagemJurosParcela: number) => ({ porcentagemJurosParcela })

test.each([
  [[marked(true), marked(true), marked(false), marked(false)], 2],
  [[withInterest(0), withInterest(0), withInterest(0), withInterest(1.9)], 3],
  [[withInterest(0), withInterest(1.9), withInterest(1.9)], 1],
  [[withInterest(1.9)], undefined],
  [[], 12],
])('the longest interest-free plan of %j has %s instalments', (plans, count) => {
  const parcelas = plans.map((plan, i) => ({ ...plan, quantidadeParcelas: i + 1 }))
  const resume = ResumeOrderModel.fromJson({ parcelas, resumoCheckOut: { quantidadeMaximaParcelas: 12 } }, 'carrinho')
  expect(resume.interestFreePlan?.count).toBe(count)
})

test('deliveries keep the order of their products, and accept dates in both formats', () => {
  const entregas = [
    { dataMinimaEntrega: '10/05/2024', dataMaximaEntrega: '2024-05-12T00:00:00', itens: [{ idProduct: 7 }, { idProduct: 5 }] },
    { dataMinimaEntrega: '10/05/2024', itens: [{ quantity: 2 }, { idProduct: 6 }] },
  ]
  const { items, deliveries } = ResumeOrderModel.fromJson({ entregas }, 'carrinho')
  expect(items.map(item => item.productId)).toEqual([7, 5, 6])
  expect(deliveries[0]).toMatchObject({ minDate: day('2024-05-10'), maxDate: day('2024-05-12') })
  expect(deliveries[1]).toMatchObject({ deliveryForecast: undefined, deliveryDate: undefined })
})

const day = (text: string) => new Date(`${text}T00:00-03:00`)

describe('on Monday, 6 May', () => {
  beforeEach(() => vi.useFakeTimers({ now: new Date('2024-05-06T15:00-03:00'), toFake: ['Date'] }))
  afterEach(() => vi.useRealTimers())

  test.each([
    ['carrinho', '05-07', '05-07', 'Chegará amanhã'],
    ['carrinho', '05-06', '05-06', 'Chegará ainda hoje'],
    ['ship', '05-06', '05-06', 'chegará hoje'],
    ['carrinho', '05-08', '05-10', 'Chega entre quarta e sexta-feira'],
    ['carrinho', '05-06', '05-07', 'Chega entre hoje e amanhã'],
    ['carrinho', '05-20', '05-22', 'Chega entre os dias 20 e 22 de maio'],
    ['opcoes-entrega', '05-30', '06-03', 'Previsão de entrega entre os dias 30 de maio e 3 de junho'],
    ['opcoes-entrega', '05-15', '05-15', 'Chegará até o dia 15 de maio'],
    ['', '05-13', '05-13', 'Chegará até o dia 13 de maio'],
    ['', '05-01', '05-03', 'Chegará entre 1 e 3 de maio'],
    ['', '05-05', '05-05', 'Chegará até o dia 5 de maio'],
    ['', '05-03', '05-06', 'Chegará entre sexta e segunda-feira'],
  ])('%s: from %s to %s is "%s"', (context, first, last, text) => {
    const message = new ShippingMessage(day(`2024-${first}`), day(`2024-${last}`), context)
    expect(`${message.deliveryForecast} ${message.deliveryDate}`).toBe(text)
  })
})
