/*
 * Runs `validateTicket` against a sandbox that plays the service desk and the customer's account,
 * then checks what has arrived there and what the customer sees. A test typically takes a request
 * with a subject of its own, signs a customer in through `openHelp` and later looks the ticket up
 * by that subject. Failures are switched on by request path: after `lose` the desk has the ticket
 * although its answer is missing, after `drop` it has none. `heal` has to come before a retry that
 * should succeed. Dialogs and notices are replaced by recorders, which start empty in each test.
 * The last group calls `buildSubject` and `buildIncident` directly and needs no desk.
 */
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
import { buildServiceRequest, type ServiceRequest } from '#/user/models/autoService/ServiceRequest'
import { OrderDetailModel } from '#/user/models/orders/OrderDetailModel'
import { orders } from '#sandbox/checkout/orders'
import { findCustomer } from '#sandbox/client/customers'
import { sandbox } from '#sandbox/index'
import { incidents } from '#sandbox/serviceDesk/incidents'
import { ticketProducts } from '#sandbox/serviceDesk/products'
import { buildIncident, buildSubject } from './incident'
import { validateTicket } from './validateTicket'

// Pauses end at once, such as the 1500 and 3000 ms between the searches for a ticket in
// `ticketOpening.ts`.
vi.mock('#/platform/wait', () => ({ wait: () => Promise.resolve() }))

/**
 * The tests rely on how these customers differ: `bruno` has no contact at the desk until a ticket
 * needs one, and `gil` can't get one at all.
 */
const ana = 1001
const bruno = 1003
const gil = 1009

/** An order with several deliveries. */
const order = orders.find(({ customer, deliveries }) => customer === ana && deliveries.length > 1)!
/**
 * Counts on through the whole run and isn't reset in `beforeEach`. If two tests shared a subject,
 * the second could find the ticket of the first and take its own for a duplicate.
 */
let subjects = 0
/**
 * The names of the dialogs in the order in which they opened, over all tries within one test.
 */
let opened: string[]
let notices: string[]

beforeEach(() => {
  opened = []
  notices = []
  vi.spyOn(OurSnackbar, 'snackBarOf').mockImplementation((_, text) => void notices.push(text))
  // the customer confirms the ticket
  vi.spyOn(dialogs, 'openDialog').mockImplementation(async name => {
    // Recorded before the answer is given, so a test can wait for this entry to know that the
    // confirmation has been reached.
    opened.push(name)
    // Any other dialog, such as `DuplicateTicket`, closes without a result. The cast is needed
    // because the mock has to fit the result types of all dialogs.
    return name === 'ConfirmTicket' ? (true as never) : undefined
  })
})

/**
 * Each call starts over with a new `UserController`, a new controller and only two open pages. A
 * second call within a test therefore stands for a customer who comes back later, while the desk
 * keeps its tickets.
 */
async function openHelp(code = ana) {
  scope.userController = new UserController()
  await scope.userController.signIn(code)
  // Not awaited, because these promises resolve only when the pages close.
  void replaceAll('HomePage')
  void push('OrdersPage')
  return new AutoServiceController({
    customer: code,
    clientId: String(ana),
    orderId: String(order.id),
    orderDate: '01/12/2026 10:00',
  })
}

/**
 * `json` comes last and so replaces the defaults: `{ tipo: null }` gives an option without a type.
 * The apostrophe in the default subject has to get through `quoteText` whenever a ticket is
 * searched for.
 */
const createNode = (json: object = {}) =>
  ServiceNode.fromJson({ id: 1, assunto: `Caixa d'água ${++subjects}`, tipo: 'Entrega', assuntoTicket: 'Entrega', ...json })
/**
 * Every call takes a new subject. To try the same ticket again, a test must reuse the request or
 * spread it, not call this a second time.
 */
const createRequest = (own: Partial<ServiceRequest> = {}) => ({ ...buildServiceRequest(createNode()), ...own })
/**
 * Returns the sandbox's own objects, not copies, so changing one changes what the desk answers
 * later.
 */
const findTickets = ({ node }: ServiceRequest) => incidents.filter(({ subject }) => subject === buildSubject(node))

test('a ticket is created with its products, files and contact data, and the same request again creates no second one', async () => {
  const controller = await openHelp()
  // Deliberately not the first delivery: `findDelivery` falls back to that one, so
  // `codigo_entrega` below shows that the request's own delivery was used.
  const delivery = order.deliveries[1]!
  const { product } = delivery.lines[0]!
  const chosen = { code: String(product.code), name: 'Furadeira', chosenQuantity: 2, price: 150 } as AutoAtendimentoProduto
  const request = createRequest({
    delivery: String(delivery.id),
    productsReturn: [chosen],
    description: 'Veio <b>sem</b> mandril',
    uploads: [new File(['a'], 'frente.jpg'), new File(['b'], 'verso.jpg')],
    refundOption: 43,
  })
  controller.contact = { phone: '(11) 91234-5678' }
  await validateTicket(controller, request)

  const [ticket] = findTickets(request)
  // The customer's tags arrive escaped, while the ticket's own markup stays intact. The full stop
  // is added by `buildTicketHtml`.
  expect(ticket!.threads[0]!.text).toContain('<b>Descrição:</b> Veio &lt;b&gt;sem&lt;/b&gt; mandril.')
  expect(ticket!.fileAttachments.map(({ fileName }) => fileName)).toEqual(['frente.jpg', 'verso.jpg'])
  expect(ticket!.customFields.c).toMatchObject({ pedido: order.id, opcao_cliente: { id: 43 }, codigo_entrega: delivery.id })
  // New products are added at the end of this list. The price 150 is sent as the text `150.0`.
  expect(ticketProducts.at(-1)).toMatchObject({
    ...{ CodigoDoProduto: String(product.code), Quantidade: 2 },
    ...{ ValorDoProduto: '150.0', entrega: String(delivery.id) },
  })
  // The phone number is split for the account: `(11)` becomes the area code, and the rest loses
  // its hyphen.
  expect(findCustomer(ana)!.record).toMatchObject({ ddd: '11', telefone: '912345678' })
  expect(order.hasTicket).toBe(true)
  // Arrays must match in length here, so this also shows that the pages that led to the ticket are
  // closed.
  expect(stack.entries).toMatchObject([{ name: 'TicketPage', params: { success: true, ticketNumber: ticket!.lookupName } }])
  expect(notices).toEqual([])

  await validateTicket(await openHelp(), request)
  // The first name comes from the first run. The repeated request leads straight to
  // `DuplicateTicket`, without asking for a confirmation.
  expect(opened).toEqual(['ConfirmTicket', 'DuplicateTicket'])
  expect(findTickets(request)).toHaveLength(1)
})

test('nothing changes if the customer doesn’t confirm the ticket', async () => {
  // Replaces the recorder too, so `opened` stays empty in this test. `beforeEach` sets both up
  // again for the next one.
  vi.mocked(dialogs.openDialog).mockResolvedValue(false as never)
  const controller = await openHelp()
  controller.contact = { email: 'outra@torvale.sandbox' }
  const request = createRequest()
  await validateTicket(controller, request)
  expect(findTickets(request)).toEqual([])
  // The new contact data must not be saved before the customer has confirmed.
  expect(findCustomer(ana)!.record.email).toBe('ana@torvale.sandbox')
  expect(controller.isLoadingTicket).toBe(false)
  expect(stack.top?.name).toBe('OrdersPage')
})

test('if the answer is lost, the ticket is found and gets its files, and no second one is created', async () => {
  const request = createRequest({ uploads: [new File(['a'], 'foto.jpg')] })
  const controller = await openHelp()
  // The desk creates the ticket, but its id never comes back. Only the search by contact, order
  // and subject can supply the id that the upload needs.
  sandbox.lose('/incidentResponse')
  await validateTicket(controller, request)
  expect(findTickets(request)).toHaveLength(1)
  expect(findTickets(request)[0]!.fileAttachments).toHaveLength(1)
  expect(stack.top).toMatchObject({ name: 'TicketPage', params: { success: true } })
})

// Each row holds the words for the title, what changes in the second try, and the messages it must
// add. An unchanged request adds none. A corrected text also repeats the refund, since
// `correctionOf` appends the chosen option: 41 is `Vale compras`, 42 is `Reembolso em conta
// corrente`.
test.each([
  ['the same text', {}, []],
  ['a corrected text', { description: 'Não liga na tomada' }, ['Descrição: Não liga na tomada.Opção escolhida: Vale compras.']],
  ['another refund', { refundOption: 42 as const }, ['Descrição: Não liga.Opção escolhida: Reembolso em conta corrente.']],
])('after an unclear result, a second try adds a photo and %s to the same ticket', async (_, corrected, messages) => {
  const request = createRequest({ description: 'Não liga', refundOption: 41 })
  sandbox.lose('/incidentResponse')
  // With the search failing as well, nobody can tell that the ticket exists, so the result stays
  // unclear.
  sandbox.drop('/queryResults')
  await validateTicket(await openHelp(), request)
  expect(stack.top).toMatchObject({ name: 'TicketPage', params: { success: false } })

  sandbox.heal()
  await validateTicket(await openHelp(), { ...request, ...corrected, uploads: [new File(['a'], 'foto.jpg')] })
  // The second try asks for a confirmation again instead of reporting a duplicate, because the
  // first one ended unclear.
  expect(opened).toEqual(['ConfirmTicket', 'ConfirmTicket'])
  expect(stack.top).toMatchObject({ name: 'TicketPage', params: { success: true } })
  const [ticket, ...others] = findTickets(request)
  expect(others).toEqual([])
  expect(ticket!.fileAttachments).toHaveLength(1)
  // The first thread is the ticket's original text. Without the tags, the heading `Entrega ` runs
  // straight into the message, which is why it is put in front of each expected text.
  const laterMessages = ticket!.threads.slice(1).map(({ text }) => text.replace(/<[^>]+>/g, ''))
  expect(laterMessages).toEqual(messages.map(message => `Entrega ${message}`))

  // now the result is clear, so the same request counts as a duplicate
  await validateTicket(await openHelp(), request)
  expect(opened.at(-1)).toBe('DuplicateTicket')
})

test('the last chosen refund counts, although only an earlier try with another one has arrived', async () => {
  const request = createRequest({ description: 'Não liga', refundOption: 41 })
  // The first try, with refund 41, never becomes a ticket.
  sandbox.drop('/incidentResponse')
  await validateTicket(await openHelp(), request)
  sandbox.heal()
  // The second try, with refund 43, does become one, but its answer is lost. As the messages can't
  // be read either, `findOpened` can't compare the ticket with the request and the result is
  // unclear.
  sandbox.lose('/incidentResponse')
  sandbox.answer('Incidents.threads', 500)
  await validateTicket(await openHelp(), { ...request, refundOption: 43 })
  expect(stack.top).toMatchObject({ name: 'TicketPage', params: { success: false } })

  sandbox.heal()
  // The customer is back at refund 41 while the ticket says 43. They differ, so a message has to
  // name the option for 41.
  await validateTicket(await openHelp(), request)
  expect(stack.top).toMatchObject({ name: 'TicketPage', params: { success: true } })
  const [ticket, ...others] = findTickets(request)
  expect(others).toEqual([])
  expect(ticket!.threads.at(-1)!.text).toContain('Vale compras')
})

test('an older ticket that couldn’t be found before gets the new text, and no second one is created', async () => {
  const request = createRequest({ description: 'Não liga' })
  await validateTicket(await openHelp(), request)
  // Keeps the node and therefore the subject, so the desk's search leads to the first ticket
  // although the text differs.
  const again = { ...request, description: 'Agora solta fumaça' }
  const controller = await openHelp()
  sandbox.answer('/queryResults', 500)
  // Changes the failures in the middle of the run. Until the dialog opens, searches fail and the
  // older ticket goes unnoticed; after it, searches work but the sending fails.
  vi.mocked(dialogs.openDialog).mockImplementation(async () => {
    sandbox.heal()
    sandbox.drop('/incidentResponse')
    return true as never
  })
  await validateTicket(controller, again)
  expect(stack.top).toMatchObject({ name: 'TicketPage', params: { success: false } })

  sandbox.heal()
  await validateTicket(await openHelp(), again)
  expect(stack.top).toMatchObject({ name: 'TicketPage', params: { success: true } })
  expect(findTickets(request)).toHaveLength(1)
  expect(findTickets(request)[0]!.threads.at(-1)!.text).toContain('Agora solta fumaça')
})

describe('after a ticket is resolved, the customer gets a new one for the same problem', () => {
  async function openHelpAfterResolvedTicket(status: string) {
    const request = createRequest({ description: 'Não liga' })
    await validateTicket(await openHelp(), request)
    const [resolved] = findTickets(request)
    // Resolves the ticket directly in the sandbox. `findTicket` skips it from now on, whereas
    // `findTickets` still returns it.
    resolved!.statusWithType.status = { id: 2, lookupName: status }
    return { request, resolved, controller: await openHelp() }
  }

  test.each(['Resolvido', ' RESOLVIDO '])('with the status "%s"', async status => {
    const { request, resolved, controller } = await openHelpAfterResolvedTicket(status)
    await validateTicket(controller, request)
    expect(opened).toEqual(['ConfirmTicket', 'ConfirmTicket'])
    // The sandbox lists the newest ticket first, so the resolved one with the same subject comes
    // second.
    const [newTicket, ...others] = findTickets(request)
    expect(others).toEqual([resolved])
    expect(stack.top).toMatchObject({ name: 'TicketPage', params: { success: true, incidentId: String(newTicket!.id) } })

    // The new ticket is open, so it blocks another one even though a resolved ticket lies beside
    // it.
    await validateTicket(await openHelp(), request)
    expect(opened.at(-1)).toBe('DuplicateTicket')
  })

  // The customer sees the same unclear result in both cases. The next try must adopt the new
  // ticket in the first case and create it in the second.
  test.each([
    ['was created', () => sandbox.lose('/incidentResponse')],
    ['wasn’t created', () => sandbox.drop('/incidentResponse')],
  ])('also if the first answer is lost and the new ticket %s', async (_, fail) => {
    const { request, resolved, controller } = await openHelpAfterResolvedTicket('Resolvido')
    fail()
    sandbox.drop('/queryResults')
    await validateTicket(controller, request)
    expect(stack.top).toMatchObject({ name: 'TicketPage', params: { success: false } })
    sandbox.heal()
    await validateTicket(await openHelp(), request)
    const [newTicket, ...others] = findTickets(request)
    expect(others).toEqual([resolved])
    expect(stack.top).toMatchObject({ name: 'TicketPage', params: { success: true, incidentId: String(newTicket!.id) } })
    // Still only the original text: the retry must not write its message into the resolved ticket.
    expect(resolved!.threads).toHaveLength(1)
  })
})

test('a photo also arrives if the desk takes 40 seconds to create the ticket', async () => {
  const request = createRequest({ uploads: [new File(['a'], 'foto.jpg')] })
  const controller = await openHelp()
  // Starts after `openHelp`, so signing in still runs on the real clock. Only these two functions
  // are faked.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  // The built-in `AbortSignal.timeout` doesn't follow the fake clock. Built on `setTimeout`, the
  // time limits of requests advance together with the simulated delay.
  vi.spyOn(AbortSignal, 'timeout').mockImplementation(milliseconds => {
    const end = new AbortController()
    setTimeout(() => end.abort(), milliseconds)
    return end.signal
  })
  sandbox.delay('/incidentResponse', 40_000)
  // Awaiting `validateTicket` alone would never end, because nothing else moves the fake clock.
  await advanceClockUntilDone(validateTicket(controller, request))
  vi.useRealTimers()
  expect(findTickets(request)).toMatchObject([{ fileAttachments: [{ fileName: 'foto.jpg' }] }])
  expect(stack.top).toMatchObject({ name: 'TicketPage', params: { success: true } })
})

// Once the ticket is created, the form disappears from beneath the page that the customer has
// opened. After a refusal it stays in the stack.
test.each([
  ['created', 200, ['HomePage', 'OrdersPage', 'NotificationsPage'], /^Ticket .+ criado$/],
  ['refused', 500, ['HomePage', 'OrdersPage', 'DescriptionAndUploadPage', 'NotificationsPage'], /^Não foi possível/],
])(
  'a customer who has opened another page before the ticket is %s stays there and gets a notice',
  async (_, status, pages, notice) => {
    const controller = await openHelp()
    const request = createRequest()
    const nothing = { withDescription: false, descriptionRequired: false, withUpload: false, uploadRequired: false }
    void push('DescriptionAndUploadPage', { controller, request, ...nothing })
    if (status === 500) sandbox.answer('/incidentResponse', status)
    // Stops the run after the confirmation, which leaves time to open another page before the
    // ticket is sent.
    const release = sandbox.hold('/pedido/detalhes')
    const isDone = validateTicket(controller, request)
    // Without this wait, the page could open before the confirmation, which is a different case.
    await vi.waitFor(() => expect(opened).toEqual(['ConfirmTicket']))
    void push('NotificationsPage')
    await release()
    await isDone
    expect(stack.entries.map(({ name }) => name)).toEqual(pages)
    expect(notices).toEqual([expect.stringMatching(notice)])
  },
)

test('somebody else who signs in before the answer arrives sees nothing of the ticket', async () => {
  const request = createRequest()
  const controller = await openHelp()
  const release = sandbox.hold('/incidentResponse')
  const isDone = validateTicket(controller, request)
  // The ticket is already at the desk while its answer is held back, so the change of customer
  // falls exactly between the two.
  await vi.waitFor(() => expect(findTickets(request)).toHaveLength(1))
  await scope.userController.signIn(bruno)
  await release()
  await isDone
  expect(stack.top?.name).toBe('OrdersPage')
})

test('the customer hears which file or change has failed although the ticket was created', async () => {
  const controller = await openHelp()
  // Another account already has this address, so the change fails on its own. The failed upload
  // comes on top, and both texts must appear in a single notice.
  controller.contact = { email: 'bruno@torvale.sandbox' }
  sandbox.answer('/fileAttachments', 500)
  await validateTicket(controller, createRequest({ uploads: [new File(['a'], 'foto.jpg')] }))
  expect(stack.top).toMatchObject({ name: 'TicketPage', params: { success: true } })
  expect(notices).toEqual(['Nem todos os anexos foram enviados. Não foi possível confirmar a alteração do seu e-mail'])
})

test.each([
  ['the customer can’t get a contact at the desk', gil, () => undefined],
  ['the desk refuses', ana, () => sandbox.answer('/incidentResponse', 500)],
])('the customer hears that no ticket was created if %s', async (_, customer, fail) => {
  const controller = await openHelp(customer)
  // Called only after `openHelp`, so that the failure hits the ticket and not the signing in.
  fail()
  const request = createRequest()
  await validateTicket(controller, request)
  expect(findTickets(request)).toEqual([])
  expect(controller.isLoadingTicket).toBe(false)
  expect(stack.top).toMatchObject({ name: 'TicketPage', params: { success: false } })
})

test('a customer without a contact at the desk gets one before the ticket', async () => {
  const request = createRequest()
  await validateTicket(await openHelp(bruno), request)
  // Read the id only after the run, since the customer had none before it.
  expect(findTickets(request)[0]!.primaryContact.contact.id).toBe(findCustomer(bruno)!.record.idContatoOracle)
})

describe('the ticket as the desk gets it', () => {
  // Has no `detail`, so tickets built from this alone contain no delivery fields and count as not
  // shipped.
  const facts = { id: '7', date: '01/12/2026 10:00' }

  // Missing parts are left out together with their space, so the second subject has just one space
  // after `[AA]`.
  test.each([
    [{ prefixo: 'Troca', descricaoAssuntoPai: 'Defeito', assunto: 'Não liga' }, '[AA] Troca Defeito Não liga'],
    [{ assunto: 'Não liga' }, '[AA] Não liga'],
  ])('the option %o gives the subject %s', (json, subject) => expect(buildSubject(createNode(json))).toBe(subject))

  // A missing type counts as a cancellation. The last row falls back to the default codes, which
  // share the product 256 with a cancellation and differ only in the category.
  test.each([
    ['a cancellation', { tipo: 'Cancelamento' }, { product: 256, category: 731 }],
    ['an option without a type', { tipo: null }, { product: 256, category: 731 }],
    ['another type', { tipo: 'Entrega', idProdutoOracle: 9, idCategoriaOracle: 8 }, { product: 9, category: 8 }],
    ['another type without codes', { tipo: 'Entrega' }, { product: 256, category: 284 }],
  ])('the codes for %s', (_, json, codes) =>
    expect(buildIncident({ ...createRequest(), node: createNode(json) }, facts)).toMatchObject(codes),
  )

  test('it contains the delivery that the request is about, and a shipped delivery is not cancelled', () => {
    // The product code is ten times the delivery's id, so product 20 belongs to delivery 2. The
    // last point has no date and must be passed over when the latest one is chosen.
    const delivery = (idEntrega: number, ponto: string, retiraCD = false) => ({
      ...{ idEntrega, retiraCD, itens: [{ codProduto: idEntrega * 10 }] },
      tracking: [{ ponto, data: '02/12/2026', descricaoTracking: ponto }, { data: null }],
    })
    // `ENT` is among the `shippedCodes` and `APG` isn't, so only delivery 1 can still be
    // cancelled.
    const detail = OrderDetailModel.fromJson({ codPedido: 7, entregas: [delivery(1, 'APG'), delivery(2, 'ENT', true)] })
    const request = { ...createRequest(), node: createNode({ tipo: null }) }
    const build = (own: Partial<ServiceRequest>) => buildIncident({ ...request, ...own }, { ...facts, detail })

    // Without a delivery or products, the first delivery is used. The same option gives category
    // 731 here and 284 for delivery 2, which is already shipped.
    expect(build({})).toMatchObject({ category: 731, fields: { codigo_entrega: 1, datapedido: '01/12/2026' } })
    expect(build({ delivery: '2' })).toMatchObject({ category: 284, fields: { codigo_entrega: 2, ultimoponto: 'ENT' } })
    expect(build({ delivery: '2' }).text).toMatch('<p><b>Retira Loja</b></p> ')
    const [drill, unknown] = [{ code: '20' }, { code: '99' }] as AutoAtendimentoProduto[]
    expect(build({ productsReturn: [drill!] }).fields).toMatchObject({ codigo_entrega: 2 })
    // No delivery contains product 99. The ticket then carries no delivery fields at all instead
    // of those of a wrong delivery.
    expect(build({ productsReturn: [unknown!] }).fields).not.toHaveProperty('datapedido')
  })

  test('it contains the code for the state of the packaging', () => {
    const { fields } = buildIncident({ ...createRequest(), node: createNode({ assunto: 'A embalagem chegou avariada' }) }, facts)
    // `toEqual` also fails on additional fields, so this shows that nothing about a delivery is
    // sent. The order id `7` becomes a number, and a missing refund is sent as null.
    expect(fields).toEqual({ pedido: 7, opcao_cliente: null, estado_embalagem: { id: 38 } })
  })
})
