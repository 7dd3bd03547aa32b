/*
 * Checks which page follows each kind of request, by calling the controller and reading the top of
 * the real route stack. `requestFor` builds a request from an option and its actions, and
 * `getOpenedPage` reads back the page with the request handed to it. Deliveries come from the
 * sandbox, while `validateTicket` is mocked so that reaching the end of the steps can be observed
 * without creating a ticket.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { snackbarMessage } from '#/core/OurSnackbar'
import { push, replaceAll, stack } from '#/routes/stack'
import { validateTicket } from '#/user/controllers/serviceTicket/validateTicket'
import type { ServiceAction } from '#/user/models/autoService/ServiceAction'
import { ServiceNode } from '#/user/models/autoService/ServiceNode'
import { buildServiceRequest, type ServiceRequest } from '#/user/models/autoService/ServiceRequest'
import { orders } from '#sandbox/checkout/orders'
import { sandbox } from '#sandbox/index'
import { AutoServiceController } from './AutoServiceController'

vi.mock('#/user/controllers/serviceTicket/validateTicket')

const refund = 'exibir opcoes vale compras/estorno de pagamento'
const anasOrders = orders.filter(({ customer, state }) => customer === 1001 && state === 'paid')
/**
 * Has a single delivery from the store itself, so the delivery step can skip the choice.
 */
const orderWithOneDelivery = anasOrders.find(
  ({ deliveries }) => deliveries.length === 1 && !deliveries[0]!.lines[0]!.product.seller,
)!
/**
 * Mixes in at least one product of another shop, which the test for documents needs to compare
 * both kinds of invoice.
 */
const orderWithSeveralDeliveries = anasOrders.find(
  ({ lines }) => lines.length === 3 && lines.some(({ product }) => product.seller),
)!

const helpWith = ({ id }: { id: number }) =>
  new AutoServiceController({ customer: 1001, clientId: '1001', orderId: String(id), orderDate: '10/05/2024' })

/**
 * Actions form a tree: `followUps` holds the steps that come after this one, so `action('a',
 * confirmPhone)` leads to the phone step once `a` is done.
 */
const action = (description: string, ...followUps: ServiceAction[]): ServiceAction => ({ description, followUps })
const confirmPhone = action('confirmar telefone')

function requestFor(node: object, actions: ServiceAction[], details: Partial<ServiceRequest> = {}): ServiceRequest {
  // `node` comes after the defaults and can replace them, for example with `assunto: 'Nota
  // Fiscal'`. `actions` is set last and takes the place of those read from the JSON.
  const option = { ...ServiceNode.fromJson({ id: 1, assunto: 'Opção', ...node }), actions }
  return { ...buildServiceRequest(option), ...details }
}

/** The page that has opened, with its parameters, and the actions that are left for the request. */
function getOpenedPage() {
  // `push` receives everything in one object, but the stack keeps the controller and the request
  // in `memoryOnly`, apart from plain values such as `isAddressForm` in `params`.
  const { name, params, memoryOnly } = stack.top!
  const { request } = memoryOnly as { request: ServiceRequest }
  return { name, params, request, next: request.followUps.map(({ description }) => description) }
}

beforeEach(() => {
  // Gives every test the same start. Tests in which no page may open expect `HomePage` to be still
  // on top, and the choice of the page for sub-options depends on the top page too.
  void replaceAll('HomePage')
  snackbarMessage.value = undefined
  vi.clearAllMocks()
})

test.each([
  ['selecionar produtos', 'ProductsReturnPage', {}],
  ['selecionar produtos assistencia', 'TechnicalAssistanceProductPage', {}],
  [
    'descrever ticket obrigatorio',
    'DescriptionAndUploadPage',
    { withDescription: true, descriptionRequired: true, withUpload: false },
  ],
  [
    'descrever ticket opcional',
    'DescriptionAndUploadPage',
    { withDescription: true, descriptionRequired: false, withUpload: false },
  ],
  [
    'enviar comprovante obrigatorio',
    'DescriptionAndUploadPage',
    { withDescription: false, withUpload: true, uploadRequired: true },
  ],
  ['confirmar endereco', 'FormInformationsPage', { isAddressForm: true }],
  ['confirmar telefone', 'FormInformationsPage', { isAddressForm: false }],
  [refund, 'PaymentChargebackPage', {}],
  ['enviar link da transportadora', 'TrackingDeliveryPage', {}],
])('the action "%s" opens %s, and the next action follows it', async (description, name, params) => {
  const details = { description: 'Veio quebrado', uploads: [new File([], 'foto.jpg')], refundOption: 42 } as const
  await helpWith(orderWithOneDelivery).onTapValidationsActions(
    requestFor({}, [action(description, confirmPhone)], { ...details, uploads: [...details.uploads] }),
  )
  // The opened page must get what the customer has entered so far unchanged, while `followUps`
  // moves on from the action itself to the steps after it.
  expect(getOpenedPage()).toMatchObject({ name, params, next: ['confirmar telefone'], request: details })
})

test('a request without any action left becomes a ticket', async () => {
  const controller = helpWith(orderWithOneDelivery)
  const request = requestFor({}, [])
  await controller.onTapValidationsActions(request)
  expect(validateTicket).toHaveBeenCalledExactlyOnceWith(controller, request)
})

test('an option without actions opens the options below it, on any level', () => {
  const controller = helpWith(orderWithOneDelivery)
  const { node } = requestFor({}, [])
  // Each call looks at the page on top, which the previous call has pushed. After
  // `PackagingConditionPage` the choice falls back to `SelfServiceSortPage`, so the fourth level
  // repeats the first.
  for (let depth = 0; depth < 4; depth++) void controller.onTapValidations(node, '51')
  const pages = ['SelfServiceSortPage', 'SelfServiceRatingChildPage', 'PackagingConditionPage', 'SelfServiceSortPage']
  // Leaves out `HomePage`, the entry that was there before.
  expect(stack.entries.slice(1).map(({ name }) => name)).toEqual(pages)
  expect(getOpenedPage().request.delivery).toBe('51')
})

test.each([
  ['and nothing follows it', [], []],
  ['and with this mark the actions follow it', ['painel de inconsistencia'], ['confirmar telefone']],
])('an information is shown before the first action, but only once, %s', async (_, acoesEspecificas, next) => {
  const controller = helpWith(orderWithOneDelivery)
  await controller.onTapValidationsActions(
    requestFor({ informativo: 'Atendemos das 8h às 18h.', acoesEspecificas }, [confirmPhone]),
  )
  expect(getOpenedPage()).toMatchObject({ name: 'InformativePage', next })
  // Plays the part of the page's continue button. `followUps` is given again because the first
  // case opened the page with none, and `isInformativeScreen` keeps the information from being
  // shown a second time.
  await controller.onTapValidationsActions({ ...getOpenedPage().request, followUps: [confirmPhone], isInformativeScreen: true })
  expect(getOpenedPage().name).toBe('FormInformationsPage')
})

test('for a return, one page offers several actions together', async () => {
  const controller = helpWith(orderWithOneDelivery)
  const node = { tipo: 'Troca/Devolução' }
  // Only the first action has a follow-up, and that is the one that counts: the page covers both
  // actions, then continues with the phone step.
  const texts = [action('descrever ticket opcional', confirmPhone), action('anexar imagem/video opcional')]
  await controller.onTapValidationsActions(requestFor(node, texts))
  const optionalFields = { withDescription: true, descriptionRequired: false, withUpload: true, uploadRequired: false }
  expect(getOpenedPage()).toMatchObject({
    name: 'DescriptionAndUploadPage',
    params: optionalFields,
    next: ['confirmar telefone'],
  })

  const exchange = action('substituir por novo produto', action('confirmar endereco'))
  // The description and upload actions are still in the list, but a refund or exchange is looked
  // for first and decides the page. The refund's next steps travel in the request and the
  // exchange's in `exchangeFollowUps`, because the customer chooses between them on the page.
  await controller.onTapValidationsActions(requestFor(node, [...texts, action(refund, confirmPhone), exchange]))
  expect(getOpenedPage()).toMatchObject({ name: 'PaymentChargebackPage', next: ['confirmar telefone'] })
  expect(stack.top!.memoryOnly).toMatchObject({ exchangeFollowUps: exchange.followUps })
})

test('a tap on an action that the app does not know shows a notice', async () => {
  await helpWith(orderWithOneDelivery).onTapValidationsActions(requestFor({}, [action('dançar')]))
  // Known actions are refused as well if there are several and neither the subject nor the type of
  // the option has a page for them together.
  await helpWith(orderWithOneDelivery).onTapValidationsActions(requestFor({}, [confirmPhone, confirmPhone]))
  expect(stack.top!.name).toBe('HomePage')
  expect(snackbarMessage.value?.isError).toBe(true)
})

test('the customer chooses between several deliveries, but only confirms a single one', async () => {
  const request = requestFor({}, [action('selecionar entrega', confirmPhone)])
  await helpWith(orderWithOneDelivery).onTapValidationsActions(request)
  const id = String(orderWithOneDelivery.deliveries[0]!.id)
  // With one delivery the choice is skipped, so the request must already contain both the id in
  // `delivery` and the whole delivery in `dataNF`.
  expect(getOpenedPage()).toMatchObject({ name: 'ProductsDeliveryPage', request: { delivery: id, dataNF: { id } } })
  await helpWith(orderWithSeveralDeliveries).onTapValidationsActions(request)
  expect(getOpenedPage()).toMatchObject({ name: 'SelectDeliveryPage', next: ['confirmar telefone'] })
})

test('if the deliveries can not be loaded, a notice tells so; a late answer opens no page if the customer has gone on', async () => {
  const request = requestFor({}, [action('selecionar entrega')])
  sandbox.drop('/entregas')
  await helpWith(orderWithOneDelivery).onTapValidationsActions(request)
  expect(stack.top!.name).toBe('HomePage')
  expect(snackbarMessage.value?.text).toBe('Não foi possível carregar as entregas')
  sandbox.heal()
  // Not awaited yet: the call notes the current page before it waits for the deliveries. The
  // `push` below then changes the top page while the answer is pending.
  const step = helpWith(orderWithOneDelivery).onTapValidationsActions(request)
  void push('StoresPage')
  await step
  expect(stack.top!.name).toBe('StoresPage')
})

test('the page for documents gets the right delivery, and offers no XML for another shop', async () => {
  const documents = [action('download nf'), action('download xml'), confirmPhone]
  for (const { id, lines } of orderWithSeveralDeliveries.deliveries) {
    const isMarketplace = !!lines[0]!.product.seller
    // Passes only the id of the delivery, so the step has to load the deliveries and find the
    // matching one before it can tell whether an XML exists.
    await helpWith(orderWithSeveralDeliveries).onTapValidationsActions(
      requestFor({ assunto: 'Nota Fiscal' }, documents, { delivery: String(id) }),
    )
    // Both downloads are missing from `next` because `ReceiptPage` has its own buttons for them;
    // only the phone step is left.
    expect(getOpenedPage()).toMatchObject({
      name: 'ReceiptPage',
      params: { hasInvoice: true, hasXml: !isMarketplace },
      next: ['confirmar telefone'],
      request: { dataNF: { id: String(id), isMarketplace } },
    })
  }
})
