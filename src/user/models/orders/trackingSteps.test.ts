import { expect, test } from 'vitest'
import { OrderDelivery } from './OrderDelivery'
import { Pagamento } from './Pagamento'
import { getTrackingSteps } from './trackingSteps'

const greens = ['#21AD34', '#21AD34', '#21AD34', '#b5b5b5', '#CFCFD4']

const wayOf = (points: object[], delivery: object = {}, payment: object = {}) =>
  getTrackingSteps(OrderDelivery.fromJson({ ...delivery, tracking: points }), Pagamento.fromJson(payment))

test.each([
  ['the last reached point is the current one', greens, '#21AD34', ['done', 'done', 'current', 'ahead', 'ahead']],
  ['the way so far takes its colour', ['#21AD34', '#E53935', '#b5b5b5'], '#E53935', ['done', 'current', 'ahead']],
  ['nothing is reached yet', ['#b5b5b5', '#CFCFD4'], '#21AD34', ['ahead', 'ahead']],
  ['a point without a colour is reached', ['#2296F3', undefined], '#2296F3', ['done', 'current']],
  ['only two greys lie ahead', ['#21AD34', '#cfcfd4'], '#cfcfd4', ['done', 'current']],
  ['what is no colour gets into no style', ['#21AD34', 'red;position:fixed'], '#21AD34', ['done', 'current']],
])('%s', (_, colours, colour, states) => {
  const way = wayOf(colours.map(corTracking => ({ corTracking })))
  expect(way.colour).toBe(colour)
  expect(way.steps.map(({ state }) => state)).toEqual(states)
})

const released = { ponto: 'ETR', descricaoTracking: 'Retirada Liberada' }
const waiting = { ponto: 'APG', descricaoTracking: 'Aguardando pagamento' }

test.each([
  ['a pickup that waits in the store', [released, {}], { retiraCD: true }, [['qrCode'], []]],
  ['one that was fetched', [released, { ponto: 'ENT' }], { retiraCD: true }, [[], []]],
  ['one bought in the store', [released, {}], { retiraCD: true, compradoNaLoja: true }, [[], []]],
  ['a billet', [waiting, { reimprimirBoleto: 'true' }, { reimprimirPix: 'true' }], {}, [['billet'], [], []]],
  ['a PIX', [{ ...waiting, reimprimirPix: 'true' }], {}, [['pix']]],
  ['a PIX under a new title', [{ descricaoTracking: 'Pague agora', reimprimirPix: 'true' }, {}], {}, [['pix'], []]],
  ['what only looks like one', [{ ...waiting, reimprimirPix: true }], {}, [[]]],
  ['a delivery on its way', [{ ponto: 'ETR', verEntrega: true }], { retiraCD: false }, [['track']]],
  ['one that may be a pickup', [{ ponto: 'ETR', verEntrega: true }], {}, [[]]],
  ['an invoice', [{ ponto: 'NFS', notaFiscalDisponivel: true }], {}, [['invoice']]],
  ['code and title of two different analyses', [{ ponto: 'PEA', descricaoTracking: 'Pagamento em Análise' }], {}, [[]]],
])('%s', (_, points, delivery, actions) => {
  expect(wayOf(points, delivery).steps.map(step => step.actions)).toEqual(actions)
})

test.each([
  ['2024-05-10 14:30:00', 'PX', '14:30'],
  ['2024-05-10', 'PX', ''],
  ['2024-05-10 14:30:00', 'B', ''],
])('a code that ends at %s, paid by %s, can be paid until %j', (dataVencimentoPix, type, hour) => {
  const { steps } = wayOf([waiting, { reimprimirPix: 'true' }], {}, { type, dataVencimentoPix })
  expect(steps.map(({ payUntil }) => payUntil)).toEqual([hour, ''])
})
