import { beforeEach, describe, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { advanceClockUntilDone } from '#/checkout/controllers/fixtures'
import { OurSnackbar } from '#/core/OurSnackbar'
import * as dialogs from '#/routes/dialogs'
import { push, replaceAll, stack } from '#/routes/stack'
import { AutoServiceController } from '#/user/controllers/autoService/AutoServiceController'
import { UserController } from '#/user/controllers/UserController'
import type { AutoAtendimentoProduto } from '#/user/models/autoService/AutoAtendimentoProduto'
import { ServiceNode } from '#/user/models/autoService/ServiceNode'
import { createServiceRequest, type ServiceRequest } from '#/user/models/autoService/ServiceRequest'
import { OrderDetailModel } from '#/user/models/orders/OrderDetailModel'
import { orders } from '#sandbox/checkout/orders'
import { findCustomer } from '#sandbox/client/customers'
import { sandbox } from '#sandbox/index'
import { incidents } from '#sandbox/serviceDesk/incidents'
import { ticketProducts } from '#sandbox/serviceDesk/products'
import { buildIncident, buildSubject } from './incident'
import { validateTicket } from './validateTicket'

vi.mock('#/platform/wait', () => ({ wait: () => Promise.resolve() }))

const ana = 1001
const bruno = 1003
const gil = 1009

/** One that was delivered, and one of several products. */
const order = orders.find(({ customer, deliveries }) => customer === ana && deliveries.length > 1)!
let subjects = 0
let opened: string[]
let notices: string[]

beforeEach(() => {
  opened = []
  notices = []
  vi.spyOn(OurSnackbar, 'snackBarOf').mockImplementation((_, text) => void notices.push(text))
  // whoever is asked says yes
  vi.spyOn(dialogs, 'open').mockImplementation(async name => {
    opened.push(name)
    return name === 'ConfirmTicket' ? (true as never) : undefined
  })
})

async function help(code = ana) {
  scope.userController = new UserController()
  await scope.userController.signIn(code)
  void replaceAll('HomePage')
  void push('OrdersPage')
  return new AutoServiceController({
    customer: code,
    clientId: String(ana),
    orderId: String(order.id),
    orderDate: '01/12/2026 10:00',
  })
}

const node = (json: object = {}) =>
  ServiceNode.fromJson({ id: 1, assunto: `Caixa d'água ${++subjects}`, tipo: 'Entrega', assuntoTicket: 'Entrega', ...json })
const request = (own: Partial<ServiceRequest> = {}) => ({ ...createServiceRequest(node()), ...own })
const about = ({ node }: ServiceRequest) => incidents.filter(({ subject }) => subject === buildSubject(node))

test('a ticket comes with its products, files, contact and mark; the same request again makes no second one', async () => {
  const controller = await help()
  const delivery = order.deliveries[1]!
  const { product } = delivery.lines[0]!
  const chosen = { code: String(product.code), name: 'Furadeira', chosenQuantity: 2, price: 150 } as AutoAtendimentoProduto
  const asked = request({
    delivery: String(delivery.id),
    productsReturn: [chosen],
    description: 'Veio <b>sem</b> mandril',
    uploads: [new File(['a'], 'frente.jpg'), new File(['b'], 'verso.jpg')],
    refundOption: 43,
  })
  controller.contact = { phone: '(11) 91234-5678' }
  await validateTicket(controller, asked)

  const [ticket] = about(asked)
  expect(ticket!.threads[0]!.text).toContain('<b>Descrição:</b> Veio &lt;b&gt;sem&lt;/b&gt; mandril.')
  expect(ticket!.fileAttachments.map(({ fileName }) => fileName)).toEqual(['frente.jpg', 'verso.jpg'])
  expect(ticket!.customFields.c).toMatchObject({ pedido: order.id, opcao_cliente: { id: 43 }, codigo_entrega: delivery.id })
  expect(ticketProducts.at(-1)).toMatchObject({
    ...{ CodigoDoProduto: String(product.code), Quantidade: 2 },
    ...{ ValorDoProduto: '150.0', entrega: String(delivery.id) },
  })
  expect(findCustomer(ana)!.record).toMatchObject({ ddd: '11', telefone: '912345678' })
  expect(order.hasTicket).toBe(true)
  expect(stack.entries).toMatchObject([{ name: 'TicketPage', params: { success: true, ticketNumber: ticket!.lookupName } }])
  expect(notices).toEqual([])

  await validateTicket(await help(), asked)
  expect(opened).toEqual(['ConfirmTicket', 'DuplicateTicket'])
  expect(about(asked)).toHaveLength(1)
})

test('whoever thinks better of it changes nothing', async () => {
  vi.mocked(dialogs.open).mockResolvedValue(false as never)
  const controller = await help()
  controller.contact = { email: 'outra@torvale.sandbox' }
  const asked = request()
  await validateTicket(controller, asked)
  expect(about(asked)).toEqual([])
  expect(findCustomer(ana)!.record.email).toBe('ana@torvale.sandbox')
  expect(controller.isLoadingTicket).toBe(false)
  expect(stack.top?.name).toBe('OrdersPage')
})

test('a lost reply is looked up, not repeated, and the rest still arrives', async () => {
  const asked = request({ uploads: [new File(['a'], 'foto.jpg')] })
  const controller = await help()
  sandbox.lose('/incidentResponse')
  await validateTicket(controller, asked)
  expect(about(asked)).toHaveLength(1)
  expect(about(asked)[0]!.fileAttachments).toHaveLength(1)
  expect(stack.top).toMatchObject({ name: 'TicketPage', params: { success: true } })
})

test.each([
  ['the same', {}, []],
  ['a better text', { description: 'Não liga na tomada' }, ['Descrição: Não liga na tomada.Opção escolhida: Vale compras.']],
  ['another refund', { refundOption: 42 as const }, ['Descrição: Não liga.Opção escolhida: Reembolso em conta corrente.']],
])('a request that arrived though nobody could tell is tried again with a photo and %s', async (_, corrected, messages) => {
  const asked = request({ description: 'Não liga', refundOption: 41 })
  sandbox.lose('/incidentResponse')
  sandbox.drop('/queryResults')
  await validateTicket(await help(), asked)
  expect(stack.top).toMatchObject({ name: 'TicketPage', params: { success: false } })

  sandbox.heal()
  await validateTicket(await help(), { ...asked, ...corrected, uploads: [new File(['a'], 'foto.jpg')] })
  expect(opened).toEqual(['ConfirmTicket', 'ConfirmTicket'])
  expect(stack.top).toMatchObject({ name: 'TicketPage', params: { success: true } })
  const [ticket, ...others] = about(asked)
  expect(others).toEqual([])
  expect(ticket!.fileAttachments).toHaveLength(1)
  const told = ticket!.threads.slice(1).map(({ text }) => text.replace(/<[^>]+>/g, ''))
  expect(told).toEqual(messages.map(message => `Entrega ${message}`))

  // what is done is no doubt any more
  await validateTicket(await help(), asked)
  expect(opened.at(-1)).toBe('DuplicateTicket')
})

test('a refund that was chosen, changed and chosen again holds, though only the second was heard', async () => {
  const asked = request({ description: 'Não liga', refundOption: 41 })
  sandbox.drop('/incidentResponse')
  await validateTicket(await help(), asked)
  sandbox.heal()
  sandbox.lose('/incidentResponse')
  sandbox.answer('Incidents.threads', 500)
  await validateTicket(await help(), { ...asked, refundOption: 43 })
  expect(stack.top).toMatchObject({ name: 'TicketPage', params: { success: false } })

  sandbox.heal()
  await validateTicket(await help(), asked)
  expect(stack.top).toMatchObject({ name: 'TicketPage', params: { success: true } })
  const [ticket, ...others] = about(asked)
  expect(others).toEqual([])
  expect(ticket!.threads.at(-1)!.text).toContain('Vale compras')
})

test('a ticket from before, which could not be seen, is not taken for a request that never arrived', async () => {
  const asked = request({ description: 'Não liga' })
  await validateTicket(await help(), asked)
  const again = { ...asked, description: 'Agora solta fumaça' }
  const controller = await help()
  sandbox.answer('/queryResults', 500)
  vi.mocked(dialogs.open).mockImplementation(async () => {
    sandbox.heal()
    sandbox.drop('/incidentResponse')
    return true as never
  })
  await validateTicket(controller, again)
  expect(stack.top).toMatchObject({ name: 'TicketPage', params: { success: false } })

  sandbox.heal()
  await validateTicket(await help(), again)
  expect(stack.top).toMatchObject({ name: 'TicketPage', params: { success: true } })
  expect(about(asked)).toHaveLength(1)
  expect(about(asked)[0]!.threads.at(-1)!.text).toContain('Agora solta fumaça')
})

test('a desk that takes 40 seconds for a ticket gets its photo too', async () => {
  const asked = request({ uploads: [new File(['a'], 'foto.jpg')] })
  const controller = await help()
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  vi.spyOn(AbortSignal, 'timeout').mockImplementation(milliseconds => {
    const end = new AbortController()
    setTimeout(() => end.abort(), milliseconds)
    return end.signal
  })
  sandbox.delay('/incidentResponse', 40_000)
  await advanceClockUntilDone(validateTicket(controller, asked))
  vi.useRealTimers()
  expect(about(asked)).toMatchObject([{ fileAttachments: [{ fileName: 'foto.jpg' }] }])
  expect(stack.top).toMatchObject({ name: 'TicketPage', params: { success: true } })
})

test.each([
  ['made', 200, ['HomePage', 'OrdersPage', 'NotificationsPage'], /^Ticket .+ criado$/],
  ['refused', 500, ['HomePage', 'OrdersPage', 'DescriptionAndUploadPage', 'NotificationsPage'], /^Não foi possível/],
])('whoever has opened another page by the time the ticket is %s stays there, and is told', async (_, status, pages, notice) => {
  const controller = await help()
  const asked = request()
  const nothing = { withDescription: false, descriptionRequired: false, withUpload: false, uploadRequired: false }
  void push('DescriptionAndUploadPage', { controller, request: asked, ...nothing })
  if (status === 500) sandbox.answer('/incidentResponse', status)
  const release = sandbox.hold('/pedido/detalhes')
  const isDone = validateTicket(controller, asked)
  await vi.waitFor(() => expect(opened).toEqual(['ConfirmTicket']))
  void push('NotificationsPage')
  await release()
  await isDone
  expect(stack.entries.map(({ name }) => name)).toEqual(pages)
  expect(notices).toEqual([expect.stringMatching(notice)])
})

test('whoever has come while the desk took its time sees nothing of the ticket', async () => {
  const asked = request()
  const controller = await help()
  const release = sandbox.hold('/incidentResponse')
  const isDone = validateTicket(controller, asked)
  await vi.waitFor(() => expect(about(asked)).toHaveLength(1))
  await scope.userController.signIn(bruno)
  await release()
  await isDone
  expect(stack.top?.name).toBe('OrdersPage')
})

test('a file or a change that fails is told beside the success', async () => {
  const controller = await help()
  controller.contact = { email: 'bruno@torvale.sandbox' }
  sandbox.answer('/fileAttachments', 500)
  await validateTicket(controller, request({ uploads: [new File(['a'], 'foto.jpg')] }))
  expect(stack.top).toMatchObject({ name: 'TicketPage', params: { success: true } })
  expect(notices).toEqual(['Nem todos os anexos foram enviados. Não foi possível confirmar a alteração do seu e-mail'])
})

test.each([
  ['no contact can be had', gil, () => undefined],
  ['the desk refuses', ana, () => sandbox.answer('/incidentResponse', 500)],
])('%s: the customer is told that there is no ticket', async (_, customer, fail) => {
  const controller = await help(customer)
  fail()
  const asked = request()
  await validateTicket(controller, asked)
  expect(about(asked)).toEqual([])
  expect(controller.isLoadingTicket).toBe(false)
  expect(stack.top).toMatchObject({ name: 'TicketPage', params: { success: false } })
})

test('who has no contact at the desk gets one first', async () => {
  const asked = request()
  await validateTicket(await help(bruno), asked)
  expect(about(asked)[0]!.primaryContact.contact.id).toBe(findCustomer(bruno)!.record.idContatoOracle)
})

describe('what the desk is told', () => {
  const facts = { id: '7', date: '01/12/2026 10:00' }

  test.each([
    [{ prefixo: 'Troca', descricaoAssuntoPai: 'Defeito', assunto: 'Não liga' }, '[AA] Troca Defeito Não liga'],
    [{ assunto: 'Não liga' }, '[AA] Não liga'],
  ])('%o is called %s', (json, subject) => expect(buildSubject(node(json))).toBe(subject))

  test.each([
    ['the customer’s wish to cancel', { tipo: 'Cancelamento' }, { product: 256, category: 731 }],
    ['no kind at all', { tipo: null }, { product: 256, category: 731 }],
    ['another kind', { tipo: 'Entrega', idProdutoOracle: 9, idCategoriaOracle: 8 }, { product: 9, category: 8 }],
    ['another kind without codes', { tipo: 'Entrega' }, { product: 256, category: 284 }],
  ])('%s', (_, json, codes) => expect(buildIncident({ ...request(), node: node(json) }, facts)).toMatchObject(codes))

  test('it hears of the delivery that the request is about; what has left is not cancelled', () => {
    const delivery = (idEntrega: number, ponto: string, retiraCD = false) => ({
      ...{ idEntrega, retiraCD, itens: [{ codProduto: idEntrega * 10 }] },
      tracking: [{ ponto, data: '02/12/2026', descricaoTracking: ponto }, { data: null }],
    })
    const detail = OrderDetailModel.fromJson({ codPedido: 7, entregas: [delivery(1, 'APG'), delivery(2, 'ENT', true)] })
    const asked = { ...request(), node: node({ tipo: null }) }
    const told = (own: Partial<ServiceRequest>) => buildIncident({ ...asked, ...own }, { ...facts, detail })

    expect(told({})).toMatchObject({ category: 731, fields: { codigo_entrega: 1, datapedido: '01/12/2026' } })
    expect(told({ delivery: '2' })).toMatchObject({ category: 284, fields: { codigo_entrega: 2, ultimoponto: 'ENT' } })
    expect(told({ delivery: '2' }).text).toMatch('<p><b>Retira Loja</b></p> ')
    const [drill, unknown] = [{ code: '20' }, { code: '99' }] as AutoAtendimentoProduto[]
    expect(told({ productsReturn: [drill!] }).fields).toMatchObject({ codigo_entrega: 2 })
    expect(told({ productsReturn: [unknown!] }).fields).not.toHaveProperty('datapedido')
  })

  test('a packaging has its code', () => {
    const { fields } = buildIncident({ ...request(), node: node({ assunto: 'A embalagem chegou avariada' }) }, facts)
    expect(fields).toEqual({ pedido: 7, opcao_cliente: null, estado_embalagem: { id: 38 } })
  })
})
