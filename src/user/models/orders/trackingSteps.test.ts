/*
 * Checks the state, colour, buttons and payment deadline of tracking steps. The builders parse raw
 * points through `OrderDelivery.fromJson` and `Pagamento.fromJson`, so the cases also cover how
 * colours and flags are read, not only what `getTrackingSteps` does with them.
 */
import { expect, test } from 'vitest'
import { OrderDelivery } from './OrderDelivery'
import { Pagamento } from './Pagamento'
import { getColourOfFinishedSteps, getTrackingSteps } from './trackingSteps'

/**
 * Three points are reached and two are grey, so the current step has index 3 - 1 = 2.
 */
const typicalColours = ['#21AD34', '#21AD34', '#21AD34', '#b5b5b5', '#CFCFD4']

const buildDelivery = (points: object[], delivery: object = {}) => OrderDelivery.fromJson({ ...delivery, tracking: points })
const buildSteps = (points: object[], delivery: object = {}, payment: object = {}) =>
  getTrackingSteps(buildDelivery(points, delivery), Pagamento.fromJson(payment))

// Greys are compared exactly, including upper and lower case: "#CFCFD4" is unreached, but
// "#cfcfd4" is a normal colour. A missing or invalid colour still counts as reached, and the
// finished steps then take the colour of an earlier point. If nothing is reached, the current
// index is -1, every step is ahead and the default green is used.
test.each([
  ['the last reached point is the current step', typicalColours, '#21AD34', ['done', 'done', 'current', 'ahead', 'ahead']],
  [
    'the steps that are done get the colour of the current one',
    ['#21AD34', '#E53935', '#b5b5b5'],
    '#E53935',
    ['done', 'current', 'ahead'],
  ],
  ['no point is reached yet', ['#b5b5b5', '#CFCFD4'], '#21AD34', ['ahead', 'ahead']],
  ['a point without a colour counts as reached', ['#2296F3', undefined], '#2296F3', ['done', 'current']],
  ['any other grey counts as reached', ['#21AD34', '#cfcfd4'], '#cfcfd4', ['done', 'current']],
  ['a text that isn’t a colour is ignored', ['#21AD34', 'red;position:fixed'], '#21AD34', ['done', 'current']],
])('%s', (_, colours, colour, states) => {
  const points = colours.map(corTracking => ({ corTracking }))
  expect(getColourOfFinishedSteps(buildDelivery(points))).toBe(colour)
  expect(buildSteps(points).map(({ state }) => state)).toEqual(states)
})

const released = { ponto: 'ETR', descricaoTracking: 'Retirada Liberada' }
const waiting = { ponto: 'APG', descricaoTracking: 'Aguardando pagamento' }

// Each inner list holds the buttons of one step. In the billet case the flags are on the second
// and third points, yet the button belongs to the first, which has the payment title, and the
// billet wins over PIX. A pickup loses its QR code as soon as the last point has a code.
test.each([
  ['a pickup that waits in the store', [released, {}], { retiraCD: true }, [['qrCode'], []]],
  ['a pickup that the customer has collected', [released, { ponto: 'ENT' }], { retiraCD: true }, [[], []]],
  ['products that were bought in the store', [released, {}], { retiraCD: true, compradoNaLoja: true }, [[], []]],
  ['a billet', [waiting, { reimprimirBoleto: 'true' }, { reimprimirPix: 'true' }], {}, [['billet'], [], []]],
  ['a PIX', [{ ...waiting, reimprimirPix: 'true' }], {}, [['pix']]],
  ['a PIX whose step has a new title', [{ descricaoTracking: 'Pague agora', reimprimirPix: 'true' }, {}], {}, [['pix'], []]],
  ['a PIX flag that isn’t a text', [{ ...waiting, reimprimirPix: true }], {}, [[]]],
  ['a delivery on its way', [{ ponto: 'ETR', verEntrega: true }], { retiraCD: false }, [['track']]],
  ['a delivery that may be a pickup', [{ ponto: 'ETR', verEntrega: true }], {}, [[]]],
  ['an invoice', [{ ponto: 'NFS', notaFiscalDisponivel: true }], {}, [['invoice']]],
  ['a code and a title that don’t belong together', [{ ponto: 'PEA', descricaoTracking: 'Pagamento em Análise' }], {}, [[]]],
])('the buttons for %s', (_, points, delivery, actions) => {
  expect(buildSteps(points, delivery).map(step => step.actions)).toEqual(actions)
})

// The PIX flag is on the second point, but the time appears at the first, because that one has the
// payment title. A date without a time gives an empty text, and so does a payment that isn't "PX".
test.each([
  ['2024-05-10 14:30:00', 'PX', '14:30'],
  ['2024-05-10', 'PX', ''],
  ['2024-05-10 14:30:00', 'B', ''],
])('a PIX code that expires at %s, with payment type %s, shows the time %j', (dataVencimentoPix, type, hour) => {
  const steps = buildSteps([waiting, { reimprimirPix: 'true' }], {}, { type, dataVencimentoPix })
  expect(steps.map(({ payUntil }) => payUntil)).toEqual([hour, ''])
})
