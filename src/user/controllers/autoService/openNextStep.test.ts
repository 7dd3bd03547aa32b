import { beforeEach, expect, test, vi } from 'vitest'
import { snackbarMessage } from '#/core/OurSnackbar'
import { push, replaceAll, stack } from '#/routes/stack'
import { validateTicket } from '#/user/controllers/serviceTicket/validateTicket'
import type { ServiceAction } from '#/user/models/autoService/ServiceNode'
import { ServiceNode } from '#/user/models/autoService/ServiceNode'
import { createServiceRequest, type ServiceRequest } from '#/user/models/autoService/ServiceRequest'
import { orders } from '#sandbox/checkout/orders'
import { sandbox } from '#sandbox/index'
import { AutoServiceController } from './AutoServiceController'

vi.mock('#/user/controllers/serviceTicket/validateTicket')

const refund = 'exibir opcoes vale compras/estorno de pagamento'
const ana = orders.filter(({ customer, state }) => customer === 1001 && state === 'paid')
const whole = ana.find(({ deliveries }) => deliveries.length === 1 && !deliveries[0]!.lines[0]!.product.seller)!
const split = ana.find(({ lines }) => lines.length === 3 && lines.some(({ product }) => product.seller))!

const helpWith = ({ id }: { id: number }) =>
  new AutoServiceController({ customer: 1001, clientId: '1001', orderId: String(id), orderDate: '10/05/2024' })

const action = (description: string, ...followUps: ServiceAction[]): ServiceAction => ({ description, followUps })
const phone = action('confirmar telefone')

function requestFor(node: object, actions: ServiceAction[], known: Partial<ServiceRequest> = {}): ServiceRequest {
  const option = { ...ServiceNode.fromJson({ id: 1, assunto: 'Opção', ...node }), actions }
  return { ...createServiceRequest(option), ...known }
}

/** The page that opened: its plain parameters, and what the request still has to do. */
function opened() {
  const { name, params, memoryOnly } = stack.top!
  const { request } = memoryOnly as { request: ServiceRequest }
  return { name, params, request, next: request.followUps.map(({ description }) => description) }
}

beforeEach(() => {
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
])('"%s" opens %s, which goes on with what comes after it', async (description, name, params) => {
  const known = { description: 'Veio quebrado', uploads: [new File([], 'foto.jpg')], refundOption: 42 } as const
  await helpWith(whole).onTapValidationsActions(
    requestFor({}, [action(description, phone)], { ...known, uploads: [...known.uploads] }),
  )
  expect(opened()).toMatchObject({ name, params, next: ['confirmar telefone'], request: known })
})

test('with nothing left to do a request becomes a ticket', async () => {
  const controller = helpWith(whole)
  const request = requestFor({}, [])
  await controller.onTapValidationsActions(request)
  expect(validateTicket).toHaveBeenCalledExactlyOnceWith(controller, request)
})

test('options without anything to do lead to further ones, however deep', () => {
  const controller = helpWith(whole)
  const { node } = requestFor({}, [])
  for (let depth = 0; depth < 4; depth++) void controller.onTapValidations(node, '51')
  const pages = ['SelfServiceSortPage', 'SelfServiceRatingChildPage', 'PackagingConditionPage', 'SelfServiceSortPage']
  expect(stack.entries.slice(1).map(({ name }) => name)).toEqual(pages)
  expect(opened().request.delivery).toBe('51')
})

test.each([
  ['without a way on, unless the service wants one', [], []],
  ['with the way on that the service wants', ['painel de inconsistencia'], ['confirmar telefone']],
])('an information is read first, %s, and only once', async (_, acoesEspecificas, next) => {
  const controller = helpWith(whole)
  await controller.onTapValidationsActions(requestFor({ informativo: 'Atendemos das 8h às 18h.', acoesEspecificas }, [phone]))
  expect(opened()).toMatchObject({ name: 'InformativePage', next })
  await controller.onTapValidationsActions({ ...opened().request, followUps: [phone], isInformativeScreen: true })
  expect(opened().name).toBe('FormInformationsPage')
})

test('a return offers its ways out together', async () => {
  const controller = helpWith(whole)
  const node = { tipo: 'Troca/Devolução' }
  const texts = [action('descrever ticket opcional', phone), action('anexar imagem/video opcional')]
  await controller.onTapValidationsActions(requestFor(node, texts))
  const free = { withDescription: true, descriptionRequired: false, withUpload: true, uploadRequired: false }
  expect(opened()).toMatchObject({ name: 'DescriptionAndUploadPage', params: free, next: ['confirmar telefone'] })

  const exchange = action('substituir por novo produto', action('confirmar endereco'))
  await controller.onTapValidationsActions(requestFor(node, [...texts, action(refund, phone), exchange]))
  expect(opened()).toMatchObject({ name: 'PaymentChargebackPage', next: ['confirmar telefone'] })
  expect(stack.top!.memoryOnly).toMatchObject({ exchangeFollowUps: exchange.followUps })
})

test('an action that this app does not know is no silent tap', async () => {
  await helpWith(whole).onTapValidationsActions(requestFor({}, [action('dançar')]))
  await helpWith(whole).onTapValidationsActions(requestFor({}, [phone, phone]))
  expect(stack.top!.name).toBe('HomePage')
  expect(snackbarMessage.value?.isError).toBe(true)
})

test('the only delivery is confirmed at once, one of several is chosen', async () => {
  const request = requestFor({}, [action('selecionar entrega', phone)])
  await helpWith(whole).onTapValidationsActions(request)
  const id = String(whole.deliveries[0]!.id)
  expect(opened()).toMatchObject({ name: 'ProductsDeliveryPage', request: { delivery: id, dataNF: { id } } })
  await helpWith(split).onTapValidationsActions(request)
  expect(opened()).toMatchObject({ name: 'SelectDeliveryPage', next: ['confirmar telefone'] })
})

test('deliveries that no answer names are not "none"; a late answer opens nothing elsewhere', async () => {
  const request = requestFor({}, [action('selecionar entrega')])
  sandbox.drop('/entregas')
  await helpWith(whole).onTapValidationsActions(request)
  expect(stack.top!.name).toBe('HomePage')
  expect(snackbarMessage.value?.text).toBe('Não foi possível carregar as entregas')
  sandbox.heal()
  const step = helpWith(whole).onTapValidationsActions(request)
  void push('StoresPage')
  await step
  expect(stack.top!.name).toBe('StoresPage')
})

test('the invoice is that of the delivery in question; the XML of another shop’s is not to be had', async () => {
  const documents = [action('download nf'), action('download xml'), phone]
  for (const { id, lines } of split.deliveries) {
    const isForeign = !!lines[0]!.product.seller
    await helpWith(split).onTapValidationsActions(requestFor({ assunto: 'Nota Fiscal' }, documents, { delivery: String(id) }))
    expect(opened()).toMatchObject({
      name: 'ReceiptPage',
      params: { hasInvoice: true, hasXml: !isForeign },
      next: ['confirmar telefone'],
      request: { dataNF: { id: String(id), isMarketplace: isForeign } },
    })
  }
})
