/*
 * Walks through the help with orders, the tickets, video calls, the inbox, the telephones and the
 * rating of the app, as a customer would. A test opens a page for a customer, performs steps that
 * each tap or fill something and name the texts to expect, and then compares what has arrived in
 * the sandbox. The sandbox's orders, customers and tickets are shared by the whole file, so tests
 * count tickets from where they start and put back what would disturb others. New tickets stand at
 * the front of `incidents`, which is why the first entry is read right after one is created.
 */
import { within } from '@testing-library/preact'
import { expect, onTestFinished, test, vi } from 'vitest'
import { expectTexts, fill, getTop, openPageAs, recordRequests, type Step, startShop, tap, walk } from '#/routes/pageTest'
import { goBack, push } from '#/routes/stack'
import { feedbackLog } from '#sandbox/aux/feedbacks'
import { orders } from '#sandbox/checkout/orders'
import { findCustomer } from '#sandbox/client/customers'
import { sandbox } from '#sandbox/index'
import { incidents, openIncident } from '#sandbox/serviceDesk/incidents'
import { ticketProducts } from '#sandbox/serviceDesk/products'

// Stands in for the camera and the file picker. The name is what the page shows after the choice,
// and what the case with a receipt expects among the ticket's files.
vi.mock('#/platform/pickFile', () => ({ pickFile: async () => new File(['x'.repeat(50_000)], 'foto.jpg') }))
// nobody has to read the notices before a page closes
vi.mock('#/platform/wait', async getOriginal => ({ ...(await getOriginal<object>()), wait: () => Promise.resolve() }))

const ana = 1001
/**
 * This customer buys for a company, so the service desk gets contact type 2 with a CNPJ, instead
 * of type 1 with a CPF.
 */
const valeForte = 1002
const bruno = 1003
/**
 * What the service desk is told about the customer when a case names no other contact.
 */
const anaAtDesk = { contactType: { id: 1 }, customFields: { c: { cpf: '52998224725' } } }
/**
 * Expected in addition wherever the customer has confirmed or changed the address. The case with
 * an exchange replaces the street line, because number and complement are part of it.
 */
const anasAddressAtDesk = {
  address: {
    city: 'São Paulo',
    postalCode: '01310100',
    stateOrProvince: { lookupName: 'SP' },
    street: 'Avenida Paulista, 1578, Bela Vista, Apto 72',
  },
  notes: { text: 'Deixar com a portaria' },
}

const inTwoDeliveries = 9104214 // the first one comes from another shop. A card has paid
const ofThreeUnits = 9104216
const forPickup = 9104215
const underReview = 9104218
const paidByTwoCards = 9104217
const ofCompany = 9104205
const withHammer = 9104209
/**
 * Returns the sandbox's own order, not a copy, so a change to it is a change in the shop. The line
 * pushed below relies on this. The code has to exist, because the result isn't checked.
 */
const findOrder = (code: number) => orders.find(({ id }) => id === code)!
// the shop has no technical assistance for a hammer, but for everything else in this order
findOrder(withHammer).deliveries[0]!.lines.push(findOrder(9104219).lines[0]!)

/** Opens the help with an order of the signed-in customer. */
async function openHelp(order: number) {
  void push('OrdersPage', { orderCode: String(order) })
  await tap('PRECISA DE AJUDA?')
  // both pages have a button "Entrega"
  await vi.waitFor(() => expect(getTop().dataset.page).not.toBe('OrdersPage'))
}

/**
 * Starts the shop for the customer before opening the help. A test that returns to the help later
 * calls `openHelp` by itself, and so stays in the same session.
 */
async function openHelpAndWalk(order: number, steps: Step[], customer = ana) {
  await startShop({ customer })
  await openHelp(order)
  await walk(steps)
}

/**
 * These have to match the page's texts to the letter. In the order with two deliveries, the first
 * one holds `otherShopsDrill` and the second one `drill` and `strongDrill`, so each serves to show
 * that the other delivery's products are absent.
 */
const drill = 'Furadeira de Impacto 1/2" 650W com Maleta 110V - Ferranzul'
const strongDrill = 'Furadeira de Impacto 1/2" 850W 110V - Ferranzul'
const otherShopsDrill = 'Furadeira de Impacto 5/8" 1010W 110V - Ferranzul'
const smallDrill = 'Furadeira de Impacto 3/8" 500W 110V - Quarvo'
const hammer = 'Martelo Unha 27mm - Marteluz'

/**
 * A step is the text to tap, or a function to run, followed by the texts expected afterwards and
 * then by those that must not be there. This one is shared by the walks that end with the
 * customer's contact data.
 */
const confirmContact: Step = ['Confirmar meus dados', ['Confirma a criação do ticket?']]

// the ids of choices at the service desk
const refund = { newProduct: { id: 40 }, voucher: { id: 41 }, toCard: { id: 43 } }
const packaging = { intact: { id: 37 }, damaged: { id: 38 } }

/**
 * What a case expects at the end. Only `subject` and `text` are required; the test fills in the
 * rest, for example category 284 and customer `ana`.
 */
interface Ticket {
  subject: string
  /** The message without its tags. */
  text: string
  category?: number
  /**
   * Compared along with the order's number, which the test adds itself as `pedido`. Further fields
   * on the ticket don't fail the comparison.
   */
  fields?: object
  /**
   * One entry for each product of the ticket, in order. An entry may name just some properties,
   * but the number of entries has to fit, so leaving this out means a ticket without products.
   */
  products?: object[]
  files?: string[]
  /** What the service desk gets about the customer. */
  contact?: object
  /** What is then in the customer's account. */
  account?: object
  customer?: number
}

// Each case has a name, an order, the steps up to the last question and the ticket expected after
// "Sim". The amounts follow from the units: in the exchange, three drills cost R$ 539,70, so one
// costs R$ 179,90 and the two that are returned R$ 359,80. The choices offered depend on the order
// and the reason: a card refund appears in the first case only, and a new product isn't offered to
// someone who merely dislikes the drill. That exchange also tries the current telephone first,
// which is refused.
test.each<[string, number, Step[], Ticket]>([
  [
    'a refund to the card',
    inTwoDeliveries,
    [
      ['Entrega 2 com 2 produtos', [`Pedido Nº ${inTwoDeliveries}`, 'Como podemos te ajudar?']],
      ['Trocar ou devolver', ['O que aconteceu?']],
      ['Produto com defeito', ['Como estava a embalagem?']],
      [
        'A embalagem chegou avariada',
        ['produto(s) que quer devolver', `${drill} 1 unidade - R$ 239,90`, `${strongDrill} 1 unidade - R$ 349,90`],
        [otherShopsDrill],
      ],
      ['CONTINUAR', ['Selecione algum produto'], ['Vale compras']],
      [strongDrill, ['Você selecionou 1/2 produtos']],
      [
        'CONTINUAR',
        ['Vale compras', 'Estorno cartão de crédito', 'Substituir por novo produto'],
        ['Reembolso em conta corrente'],
      ],
      ['Estorno cartão de crédito', ['Conte-nos um pouco mais do seu problema.'], ['anexar']],
      [() => fill('Sua mensagem aqui...', 'Solta fumaça'), ['Clique em continuar']],
      ['CONTINUAR', ['(11) *****-4321', 'a**@t*************x']],
      confirmContact,
    ],
    {
      subject: '[AA] Produto com defeito A embalagem chegou avariada',
      text: 'A embalagem chegou avariada Descrição: Solta fumaça.',
      fields: { opcao_cliente: refund.toCard, estado_embalagem: packaging.damaged, codigo_entrega: 4416 },
      products: [
        {
          ...{ CodigoDoProduto: '10838', NomeDoProduto: strongDrill, Quantidade: 1, ValorDoProduto: '349.9' },
          ...{ entrega: '4416', transportadora: 'Correios' },
        },
      ],
    },
  ],
  [
    'an exchange, with another address, phone and e-mail',
    ofThreeUnits,
    [
      ['Trocar ou devolver', ['O que aconteceu?']],
      ['Produto com defeito', ['Como estava a embalagem?']],
      ['A embalagem chegou em bom estado', [`${smallDrill} 3 unidades - R$ 539,70`]],
      [smallDrill, ['Quantidade']],
      ['2', ['Você selecionou 1/1 produtos', '3 unidades - R$ 359,80']],
      ['CONTINUAR', ['Reembolso em conta corrente', 'Substituir por novo produto'], ['Estorno cartão de crédito']],
      [
        'Substituir por novo produto',
        ['01310-100', 'Avenida Paulista', '1578', 'Bela Vista', 'Apto 72', 'Deixar com a portaria', 'ESTÁ CORRETO'],
      ],
      ['ESTÁ INCORRETO', ['ALTERAR'], ['ESTÁ CORRETO']],
      [() => fill('*Número', '99'), ['99']],
      [() => fill('Complemento', 'Casa 2'), ['Casa 2']],
      ['ALTERAR', ['(11) *****-4321']],
      ['Editar telefone', ['Telefone Atual']],
      [() => fill('Novo número de Telefone *', '11987654321')],
      ['Confirmar alteração', ['O novo número não pode ser igual ao número atual.']],
      [() => fill('Novo número de Telefone *', '21912345678')],
      ['Confirmar alteração', ['Telefone*(21) 91234-5678']],
      ['Editar e-mail', ['Insira seu E-mail atual']],
      [() => fill('Insira seu E-mail atual', 'ana@torvale.sandbox')],
      [() => fill('Inserir novo e-mail', 'ana.nova@torvale.sandbox')],
      [() => fill('Confirmar novo e-mail', 'ana.nova@torvale.sandbox')],
      ['Confirmar alteração', ['Telefone*(21) 91234-5678', 'E-mail*ana.nova@torvale.sandbox']],
      confirmContact,
    ],
    {
      subject: '[AA] Produto com defeito A embalagem chegou em bom estado',
      text: 'A embalagem chegou em bom estado',
      fields: { opcao_cliente: refund.newProduct, estado_embalagem: packaging.intact },
      products: [{ CodigoDoProduto: '10909', Quantidade: 2, ValorDoProduto: '179.9' }],
      contact: {
        ...anaAtDesk,
        emails: { address: 'ana.nova@torvale.sandbox', addressType: { id: 0 } },
        phones: { number: '(21) 91234-5678', phoneType: { id: 1 } },
        ...anasAddressAtDesk,
        address: { ...anasAddressAtDesk.address, street: 'Avenida Paulista, 99, Bela Vista, Casa 2' },
      },
      account: { email: 'ana.nova@torvale.sandbox', ddd: '21', telefone: '912345678' },
    },
  ],
  [
    'a voucher',
    ofThreeUnits,
    [
      ['Trocar ou devolver', ['O que aconteceu?']],
      ['Não gostei do produto', ['produto(s) que quer devolver']],
      ['Selecionar todos', ['Você selecionou 1/1 produtos']],
      ['CONTINUAR', ['Reembolso em conta corrente'], ['Estorno cartão de crédito', 'Substituir por novo produto']],
      ['Vale compras', ['Confirma a criação do ticket?']],
    ],
    {
      subject: '[AA] Trocar ou devolver Não gostei do produto',
      text: 'Não gostei do produto',
      fields: { opcao_cliente: refund.voucher },
      products: [{ CodigoDoProduto: '10909', Quantidade: 3 }],
    },
  ],
  [
    'technical assistance',
    withHammer,
    [
      ['Assistência técnica', ['produto(s) para Assistência Técnica', '3/8" 500W'], [hammer]],
      ['Selecionar todos', ['Você selecionou 3/3 produtos']],
      ['CONTINUAR', ['Avenida Paulista']],
      ['ESTÁ CORRETO', ['(11) *****-4321']],
      confirmContact,
    ],
    {
      subject: '[AA] Assistência técnica',
      text: 'Assistência técnica',
      products: [{ CodigoDoProduto: '10251' }, { CodigoDoProduto: '1002' }, { CodigoDoProduto: '10712' }],
      contact: { ...anaAtDesk, ...anasAddressAtDesk },
    },
  ],
  [
    'a cancellation',
    underReview,
    [
      ['Cancelar o pedido', ['*Conte-nos um pouco mais do seu problema.', 'Descreva o problema']],
      ['CONTINUAR', ['Descreva o problema'], ['Criar Ticket']],
      [() => fill('Sua mensagem aqui...', 'Comprei errado'), ['Clique em continuar']],
      ['CONTINUAR', ['Confirma a criação do ticket?']],
      ['Cancelar', ['Comprei errado'], ['Confirma a criação do ticket?']],
      ['CONTINUAR', ['Confirma a criação do ticket?']],
    ],
    { subject: '[AA] Cancelar o pedido', text: 'Cancelar o pedido Descrição: Comprei errado.', category: 731 },
  ],
  [
    'a receipt',
    paidByTwoCards,
    [
      ['Enviar comprovante', ['* Favor anexar foto do comprovante'], ['Conte-nos um pouco mais']],
      ['CONTINUAR', ['Selecione alguma foto'], ['Telefone']],
      ['Clique para escolher ou tirar foto', ['Câmera']],
      ['Câmera', ['foto.jpg']],
      ['CONTINUAR', ['Telefone']],
      confirmContact,
    ],
    { subject: '[AA] Enviar comprovante', text: 'Enviar comprovante', files: ['foto.jpg'] },
  ],
  [
    'a question that the information doesn’t answer',
    forPickup,
    [
      ['Prazo de reembolso', ['O valor volta em até duas faturas.']],
      ['AINDA PRECISO DE AJUDA', ['Clique em continuar']],
      ['CONTINUAR', ['Telefone']],
      confirmContact,
    ],
    { subject: '[AA] Prazo de reembolso', text: 'Retira Loja Prazo de reembolso' },
  ],
  [
    'a question about an invoice',
    inTwoDeliveries,
    [
      ['Entrega 1 com 1 produtos', ['Como podemos te ajudar?']],
      ['Nota Fiscal', ['Selecione a entrega']],
      ['Entrega 2 com 2 produtos', ['Confirmar os produtos', drill, strongDrill], [otherShopsDrill]],
      ['CONTINUAR', ['segunda via da nota fiscal clique aqui', 'Para baixar o XML clique aqui']],
      [() => sandbox.answer('/notafiscal', 404)],
      ['Para baixar o XML clique aqui', ['Falha ao baixar xml']],
      ['Para imprimir a segunda via da nota fiscal clique aqui', ['Falha ao buscar nota fiscal']],
      ['AINDA PRECISO DE AJUDA', ['Clique em continuar']],
      ['CONTINUAR', ['Telefone']],
      confirmContact,
    ],
    { subject: '[AA] Nota Fiscal', text: 'Nota Fiscal', fields: { codigo_entrega: 4416 } },
  ],
  [
    'a company',
    ofCompany,
    [['Entrega', ['Sobre a entrega']], ['O entregador não me encontrou', ['Telefone']], confirmContact],
    {
      customer: valeForte,
      subject: '[AA] Entrega O entregador não me encontrou',
      text: 'O entregador não me encontrou',
      fields: { codigo_entrega: 4405 },
      contact: { contactType: { id: 2 }, customFields: { c: { cnpj: '18276450000177' } } },
    },
  ],
])('the help with an order leads to a ticket: %s', async (_, code, steps, expected) => {
  const {
    subject,
    text,
    category = 284,
    fields = {},
    products = [],
    files = [],
    contact = anaAtDesk,
    account = {},
    customer = ana,
  } = expected
  const order = findOrder(code)
  // Several cases use the same order, so an earlier ticket may have set this. Without the reset,
  // the last check would pass even if this case set nothing.
  order.hasTicket = false
  // The sandbox's live record, read again at the end to see whether a new telephone or e-mail has
  // reached the account.
  const { record } = findCustomer(customer)!
  // Has to start before the walk in order to catch the change of the contact.
  const contactChanges = recordRequests(/^PATCH .*\/contacts/)
  const ticketsBefore = incidents.length

  await openHelpAndWalk(code, steps, customer)
  // Up to the question whether to create the ticket, nothing may have been created.
  expect(incidents).toHaveLength(ticketsBefore)
  await tap('Sim')
  await expectTexts(['Estamos processando sua solicitação.'])
  // Takes the first entry, where the newest ticket stands.
  const [ticket] = incidents
  await expectTexts([`O número do seu ticket ${ticket!.lookupName}.`])
  expect(ticket).toMatchObject({ subject, category: { id: category }, customFields: { c: { pedido: code, ...fields } } })
  // Each tag becomes a space, runs of spaces shrink to one and the ends are trimmed, so `<p>Nota:
  // 2</p><br />` would become "Nota: 2". The `+?` stops at the nearest `>`; a greedy match would
  // also swallow the text between the first tag and the last. The comparison with a list of one
  // shows that the ticket has a single message.
  expect(ticket!.threads.map(({ text }) => text.replace(/<.+?>/g, ' ').replace(/\s+/g, ' ').trim())).toEqual([text])
  expect(ticket!.fileAttachments.map(({ fileName }) => fileName)).toEqual(files)
  expect(ticketProducts.filter(({ Incident }) => Incident.id === ticket!.id)).toMatchObject(products)
  // Exactly one request changes the contact, and it carries nothing beyond what is expected.
  expect(contactChanges).toEqual([contact])
  // Checks something only in the case with the new telephone and e-mail. The default `{}` matches
  // every record.
  expect(record).toMatchObject(account)
  expect(order.hasTicket).toBe(true)
})

// The same way through the help is walked three times: given up, confirmed and confirmed again.
// Only the second walk creates a ticket.
test('a customer who gives up gets no ticket, and one who asks for the same again is led to the first', async () => {
  const help: Step[] = [['Entrega'], ['O entregador não me encontrou', ['Telefone']]]
  // What the page of the ticket shows. Both the button after the creation and the number in the
  // notice about the duplicate have to lead there.
  const ticket = ['Assunto: [AA] Entrega O entregador não me encontrou', 'Responder Ticket']
  const ticketsBefore = incidents.length
  await openHelpAndWalk(ofThreeUnits, [...help, ['Desistir do ticket', ['Meus Pedidos']]])
  expect(incidents).toHaveLength(ticketsBefore)
  await openHelp(ofThreeUnits)
  await walk([...help, confirmContact, ['Sim', ['Estamos processando sua solicitação.']], ['ver ticket', ticket]])
  await openHelp(ofThreeUnits)
  // This list is built after the ticket has been created, so `incidents[0]` is that ticket and its
  // number is the one to tap in the notice.
  await walk([
    ...help,
    ['Confirmar meus dados', ['Ticket duplicado detectado!'], ['Confirma a criação do ticket?']],
    [`#${incidents[0]!.lookupName}.`, ticket],
  ])
  expect(incidents).toHaveLength(ticketsBefore + 1)
})

test('a customer reads that no ticket could be created, and can start the help again', async () => {
  await openHelpAndWalk(forPickup, [['Entrega'], ['O entregador não me encontrou', ['Telefone']], confirmContact])
  // Set only once the question is on the page, so that the steps before it get their normal
  // answers and just the creation fails.
  sandbox.answer('/incidentResponse', 400)
  await walk([
    ['Sim', ['Não foi possível processar seu ticket.'], ['Estamos processando', 'ver ticket']],
    ['voltar', [`Pedido Nº ${forPickup}`, 'Como podemos te ajudar?']],
  ])
})

// These cases end without a ticket, and the texts along the way are the whole test. Where the
// fourth entry is absent, it arrives as undefined and `openHelpAndWalk` falls back to `ana`. The
// order in the case with a company belongs to number 2002, the company, while its buyer signs in
// as `valeForte`.
test.each<[string, number, Step[], number?]>([
  [
    'an information without a way to go on',
    ofThreeUnits,
    [['Horário de atendimento', ['Atendemos das 8h às 18h.'], ['AINDA PRECISO DE AJUDA']]],
  ],
  [
    'the tracking',
    ofThreeUnits,
    [
      ['Entrega', ['Sobre a entrega']],
      ['Onde está meu pedido?', ['Confirmar o produto', `${smallDrill} 3 unidades - R$ 539,70`]],
      ['CONTINUAR', ['Para rastrear a entrega clique aqui', 'AINDA PRECISO DE AJUDA']],
      ['Para rastrear a entrega clique aqui', ['Rastreio da entrega', 'Em transporte'], ['transportadora']],
      [goBack],
      ['AINDA PRECISO DE AJUDA', ['*Conte-nos um pouco mais do seu problema.', 'Descreva o problema']],
    ],
  ],
  [
    'the tracking to the buyer of a company',
    orders.find(({ customer, state }) => customer === 2002 && state === 'paid')!.id,
    [
      ['Entrega', ['Sobre a entrega']],
      ['Onde está meu pedido?', ['Confirmar o produto']],
      ['CONTINUAR', ['Para rastrear a entrega clique aqui']],
    ],
    valeForte,
  ],
  [
    'another shop’s invoice, without XML',
    inTwoDeliveries,
    [
      ['Entrega 1 com 1 produtos', ['Como podemos te ajudar?']],
      ['Nota Fiscal', ['Selecione a entrega']],
      ['Entrega 1 com 1 produtos', ['Confirmar o produto', otherShopsDrill], [drill]],
      ['CONTINUAR', ['segunda via da nota fiscal clique aqui'], ['XML']],
    ],
  ],
])('the help with an order shows %s', (_, code, steps, customer) => openHelpAndWalk(code, steps, customer))

/** Returns the texts in the order in which the page on top shows them. */
function sortAsShown(...texts: string[]) {
  // Compares where each text first occurs in the page on top. A text that isn't there has position
  // -1 and would come first, so callers wait for the texts, or know them to be there, before they
  // rely on the order.
  const { textContent } = getTop()
  return texts.toSorted((one, other) => textContent.indexOf(one) - textContent.indexOf(other))
}

test('an order shows only its own tickets, and each ordering the right one first', async () => {
  // The days are chosen so that each ordering gives another result. By creation, newest first, 5,
  // 4, 3 gives Cabo, Mandril, Maleta. By change, newest first, it is Maleta, Mandril, Cabo. By due
  // date, earliest first, 6, 7, 8 gives Mandril, Maleta, Cabo.
  const tickets = [
    { subject: 'Cabo', created: 5, updated: 3, due: 8 },
    { subject: 'Maleta', created: 3, updated: 5, due: 7 },
    { subject: 'Mandril', created: 4, updated: 4, due: 6 },
  ]
  // Takes days of one digit only. Day 3 becomes 14:30 UTC on 3 May 2026, which the page shows as
  // "03/05/2026 às 11:30", three hours behind UTC. For Cabo that is the day of the last change,
  // not of the creation.
  const toTime = (day: number) => `2026-05-0${day}T14:30:00.000Z`
  for (const { subject, created, updated, due } of tickets) {
    // The three tickets share order 77, so the page opened for it may show them but not "Entrega
    // atrasada", which this customer has had from the start.
    const ticket = openIncident({ subject, contact: 40101, texts: [{ text: 'Falta' }], fields: { pedido: 77 } })!
    // The times are written onto the ticket after it has been opened, replacing those it was
    // given.
    Object.assign(ticket, { createdTime: toTime(created), updatedTime: toTime(updated), initialResponseDueTime: toTime(due) })
  }
  await openPageAs(ana, 'TicketsPage', { orderNumber: '77' })
  await expectTexts(['Cabo Novo 03/05/2026 às 11:30'], ['Entrega atrasada'])
  const sort = () => sortAsShown('Cabo', 'Maleta', 'Mandril')
  expect(sort()).toEqual(['Cabo', 'Mandril', 'Maleta'])
  await fill('Ordenar por', 'Data de Modificação')
  // Choosing another ordering redraws the list a little later, so the order is read again until it
  // fits.
  await vi.waitFor(() => expect(sort()).toEqual(['Maleta', 'Mandril', 'Cabo']))
  await fill('Ordenar por', 'Prazo')
  await vi.waitFor(() => expect(sort()).toEqual(['Mandril', 'Maleta', 'Cabo']))
})

/** Finds one of the tickets that exist from the start. They are the last in the list. */
const findTicket = (subject: string) => incidents.findLast(ticket => ticket.subject.endsWith(subject))!

// The limit for reopening is 48 hours. Two hours after the closing the button is there; after
// three days, which is 72 hours, the notice about the limit takes its place. The last list of a
// case holds the texts that must not appear.
test.each([
  [
    'answer or close an open ticket',
    'Produto com defeito',
    ['Aguardando Cliente', 'Responder Ticket', 'Finalizar Ticket'],
    ['Reabrir', 'finalizado'],
  ],
  [
    'reopen a ticket that was closed two hours ago',
    'Entrega atrasada',
    ['Resolvido', 'Reabrir Ticket'],
    ['Responder', 'Finalizar Ticket', 'há mais de 48 horas'],
  ],
  [
    'only read a ticket that was closed three days ago',
    'Dúvida sobre a garantia',
    ['Resolvido', 'há mais de 48 horas'],
    ['Responder', 'Finalizar Ticket', 'Reabrir'],
  ],
])('a customer can %s', async (_, subject, texts, others) => {
  await openPageAs(ana, 'TicketsPage', {})
  await tap(`#${findTicket(subject).lookupName}`)
  await expectTexts([subject, ...texts], others)
})

test('customers read the messages, products and files of a ticket, but no internal notes, and can answer, close and reopen it', async () => {
  const ticket = findTicket('Produto com defeito')
  // A deep copy is needed, because the test pushes into the ticket's `threads`, and a shallow copy
  // would share that array. The original is restored when the test finishes, even if it fails.
  const ticketBefore = structuredClone(ticket)
  onTestFinished(() => void Object.assign(ticket, ticketBefore))
  // Entry type 1 marks an internal note. Neither its author nor its text may show up in the
  // history.
  const internalNote = { entryType: { id: 1 }, account: { lookupName: 'Sofia Lemos' }, text: 'Cliente insistente' }
  // Copies the last message and overrides just what makes it an internal note, so that it has the
  // other properties of a real entry.
  ticket.threads.push({ ...ticket.threads.at(-1)!, id: 1, ...internalNote })
  // Two units at 349.90 give the R$ 699,80 expected under "Produtos".
  const product = { CodigoDoProduto: '10838', NomeDoProduto: strongDrill, Quantidade: 2, ValorDoProduto: '349.9' }
  ticketProducts.push({ ...product, id: 1, Incident: { id: ticket.id }, entrega: null, transportadora: null })
  await openPageAs(ana, 'TicketsPage', {})
  await tap(`#${ticket.lookupName}`)
  await walk([
    ['Histórico de atendimento', ['Caio B.', 'Ana S.'], ['Sofia']],
    ['Caio B.', ['Olá, Ana! Pode enviar uma foto?'], ['A máquina não liga.']],
    ['Ana S.', ['A máquina não liga.'], ['Cliente insistente']],
  ])
  // The answer of the service desk stands above the customer's earlier question.
  expect(sortAsShown('Caio B.', 'Ana S.')).toEqual(['Caio B.', 'Ana S.'])
  await walk([
    ['Dados de Abertura', ['Criado por: Ana S.', `Pedido #${inTwoDeliveries}`]],
    ['Produtos', [`${strongDrill} 2 und: R$ 699,80`]],
    ['Anexos Enviados', ['laudo.html']],
    ['Responder Ticket', ['Anexar Arquivos'], ['encerrar']],
    [() => fill('Sua mensagem aqui', 'Segue a foto')],
    ['Enviar Ticket', ['Em Andamento', 'Responder Ticket']],
    ['Finalizar Ticket', ['Você está prestes a encerrar este ticket'], ['Anexar']],
    [() => fill('Sua mensagem aqui', 'Já funciona')],
    ['Finalizar Ticket', ['Resolvido', 'Reabrir Ticket'], ['Responder']],
    ['Reabrir Ticket', ['Reabertura de Ticket'], ['encerrar']],
    [() => fill('Sua mensagem aqui', 'Parou de novo')],
    ['Enviar Ticket', ['Aberto', 'Responder Ticket']],
  ])
  // The first three entries are the two original messages and the internal note pushed above. What
  // follows are the customer's three texts, in the order in which they were sent.
  expect(ticket.threads.slice(3).map(({ text }) => text)).toEqual(['Segue a foto', 'Já funciona', 'Parou de novo'])
})

test('a customer books, moves and cancels a video call about a product', async () => {
  // Only `Date` is faked, so timers still run and waiting for texts works. At eight in the morning
  // of this day, in the zone three hours behind UTC, the appointments at 14:00 and 15:00 are still
  // ahead.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2030-05-08T08:00-03:00') })
  onTestFinished(() => void vi.useRealTimers())
  const bookings = recordRequests(/^POST .*\/meet$/)
  await openPageAs(bruno, 'MyShedulesPage', { id: '1018' })
  await walk([
    ['Novo agendamento', ['Ferramentas elétricas por vídeo'], ['Solda']],
    ['Ferramentas elétricas por vídeo', ['08/05/2030', '14:00']],
    ['14:00'],
    ['Salvar', ['8 de maio de 2030', '14:00 às 14:30', 'Agendamento Confirmado'], ['Sala disponível']],
    ['Alterar agendamento', ['Ferramentas elétricas por vídeo']],
    ['Ferramentas elétricas por vídeo', ['15:00'], ['14:00']],
    ['15:00'],
    ['Salvar', ['15:00 às 15:30'], ['14:00']],
    ['Remover agendamento', ['Você deseja mesmo remover o agendamento?', '8 de maio, 15:00']],
    ['Cancelar', ['15:00 às 15:30']],
    ['ver como funciona', ['Queremos estar mais próximo de você']],
    [goBack, ['15:00 às 15:30']],
    ['Remover agendamento', ['Você deseja mesmo remover o agendamento?']],
    ['Remover', ['você não possui nenhum agendamento']],
  ])
  // The appointment is moved to 15:00, but the list holds a single request with the first time.
  // Moving therefore goes another way than a second booking.
  expect(bookings).toMatchObject([
    {
      idCustomer: '1003',
      customer: 'BRUNO COSTA',
      mail: 'bruno@torvale.sandbox',
      phone: '21998877665',
      cpf_cnpj: '314.159.265-90',
      productId: '1018',
      data: '2030-05-08 14:00:00',
      category: 'Ferramentas elétricas',
    },
  ])
})

// Replaces the devices with two fake tracks and reads from their `enabled` flags whether the
// customer can be heard and seen. The call is muted, covered by another page, uncovered, unmuted
// and ended, and the flags are compared after each of the first four.
test('in a video call, mute and a covered page keep the customer from being heard and seen, and the end turns all off', async () => {
  const createTrack = (kind: string) => ({ kind, enabled: true, stop: vi.fn(), getSettings: () => ({}) })
  const [microphone, camera] = [createTrack('audio'), createTrack('video')]
  // Keeps a `MediaStream` object for the page to use, but with methods that return the fake
  // tracks. Adding and removing do nothing, so the same two tracks stay in the stream throughout.
  const stream = Object.assign(new MediaStream(), {
    getTracks: () => [microphone, camera],
    getAudioTracks: () => [microphone],
    getVideoTracks: () => [camera],
    removeTrack: () => undefined,
    addTrack: () => undefined,
  })
  // Each request gets the same stream, so the camera after the switch is the same object as the
  // one before it.
  const getUserMedia = vi.fn(async () => stream)
  Object.assign(navigator, { mediaDevices: { getUserMedia } })
  const ratings = recordRequests(/^PUT .*\/rate/)
  const isHeardAndSeen = () => [microphone.enabled, camera.enabled]

  await openPageAs(ana, 'MyShedulesPage', { id: '000' })
  await expectTexts(['Sala disponível', 'Agendamento Confirmado'])
  expect(within(getTop()).getAllByLabelText('Remover agendamento')).toHaveLength(1) // not for the open room
  await tap('Sala disponível')
  await expectTexts(['RENATA LOBO'])
  await within(getTop()).findByLabelText('Sua câmera')
  expect(isHeardAndSeen()).toEqual([true, true])
  await tap('Microfone desligado')
  expect(isHeardAndSeen()).toEqual([false, true])
  await tap('Trocar câmera')
  // The switch of the camera asks for video alone. The microphone's track isn't requested again,
  // and so stays muted.
  expect(getUserMedia).toHaveBeenLastCalledWith({ video: { facingMode: 'environment' } })
  void push('StoresPage')
  await vi.waitFor(() => expect(isHeardAndSeen()).toEqual([false, false]))
  goBack()
  // Coming back turns the camera on again but not the microphone, because the customer had muted
  // it before the page was covered.
  await vi.waitFor(() => expect(isHeardAndSeen()).toEqual([false, true]))
  await tap('Microfone desligado')
  expect(isHeardAndSeen()).toEqual([true, true])
  camera.stop.mockClear() // the other camera has replaced it
  await tap('Encerrar chamada')
  await expectTexts(['Informe sua nota para o atendimento'])
  // For the camera, only calls since the `mockClear` above count, so this shows that ending the
  // call stops it, not just the earlier switch.
  for (const { stop } of [microphone, camera]) expect(stop).toHaveBeenCalled()
  await walk([
    ['Avaliar', ['Toque nas estrelas para avaliar']],
    ['4 estrelas'],
    [() => fill('Digite a sua opinião', 'Muito clara')],
    ['Avaliar', ['Feedback enviado com sucesso']],
  ])
  // The first tap on "Avaliar" came without stars and sent nothing, so there is one rating.
  expect(ratings).toEqual([{ rateAttendant: '4', commentAttendant: 'Muito clara' }])
})

/**
 * The first paid order of this customer in the sandbox's list. Its number is the title of a
 * message in the inbox.
 */
const lastPaidOrder = orders.find(({ customer, state }) => customer === ana && state === 'paid')!

// Each case names a message and the texts of the page it leads to. That the title of the inbox is
// gone shows that another page is on top.
test.each([
  ['Oferta na sua lista', ['Furadeira de Impacto 3/8" 500W 110V - KVO']],
  ['Agendamento Online', ['Fale com especialista', 'Sala disponível']],
  [String(lastPaidOrder.id), [`ENTREGA 1 (#${lastPaidOrder.deliveries[0]!.id})`]],
])('in the inbox, a tap on "%s" opens the right page', async (name, texts) => {
  await openPageAs(ana, 'NotificationsPage')
  await tap(name)
  await expectTexts(texts, ['Minhas Notificações'])
})

test('in the inbox, a link opens outside the app, one message is removed at once, and all of them only after a yes', async () => {
  const customer = findCustomer(ana)!
  // Holds the list as it was at the start. Removing a message gives the customer a new list, so
  // this one can still tell what should remain: everything after the first entry.
  const { notifications } = customer
  // Returns null instead of opening a window.
  const open = vi.spyOn(window, 'open').mockReturnValue(null)
  await openPageAs(ana, 'NotificationsPage')
  await tap('Semana da oficina')
  expect(open).toHaveBeenLastCalledWith('https://www.torvale.sandbox/ofertas', '_blank', 'noopener')
  await tap('Ver mais')
  await vi.waitFor(() => expect(notifications[0]!.readed).toBe(true))
  await tap('Excluir')
  await vi.waitFor(() => expect(customer.notifications).toEqual(notifications.slice(1)))
  await walk([
    ['Remover todas as mensagens', ['Você deseja mesmo remover todas as mensagens?']],
    ['Cancelar', ['Semana da oficina']],
    ['Remover todas as mensagens', ['Você deseja mesmo remover todas as mensagens?']],
  ])
  // "Cancelar" has left the remaining messages as they were.
  expect(customer.notifications).toEqual(notifications.slice(1))
  await walk([['Remover', ['Você não possui nenhuma notificação!']]])
})

test('the store’s telephones are in the order of their area codes, and a tap copies the number', async () => {
  const copy = vi.spyOn(navigator.clipboard, 'writeText')
  // With undefined as the customer, the page is opened without a sign-in.
  await openPageAs(undefined, 'ServicePage')
  await walk([
    [
      'Fale conosco',
      [
        'Seg à Sex das 8h00 às 20h00 Sábados das 8h00 às 14h00',
        'São Paulo (11) 4002-0101 Televendas (11) 4002-0104 Campinas (19) 4002-0102 Demais regiões 0800 000 0103',
      ],
    ],
    ['Campinas', ['Telefone copiado!']],
  ])
  // The copied text differs from the one shown: "(19) 4002-0102" loses its brackets and hyphen but
  // keeps the space after the area code.
  expect(copy).toHaveBeenLastCalledWith('19 40020102')
})

test('a rating of the app arrives with its category and the customer’s data, and a complaint becomes a ticket', async () => {
  await openPageAs(ana, 'FeedbackAppPage')
  await expectTexts(['Olá, Ana Souza, como está'])
  // The form asks for what is lacking before it sends: first for category and rating, then for the
  // rating alone. With `drop` the request fails, and the written text has to stay in the form, so
  // that the second attempt works without typing it again.
  await walk([
    ['Enviar Avaliação', ['Escolha uma categoria e dê uma nota']],
    [() => fill('Categoria', 'Reclamação')],
    ['Enviar Avaliação', ['Escolha uma nota']],
    ['Não gostei'],
    [() => fill('Digite a sua opinião', 'Trava muito')],
    [() => sandbox.drop('POST')],
    ['Enviar Avaliação', ['Não foi possível enviar. Tente novamente', 'Trava muito']],
    [() => sandbox.heal()],
    ['Enviar Avaliação', ['Muito obrigado pela sua opinião!']],
  ])
  const customer = { codCli: '1001', userName: 'Ana Souza Lima', email: 'ana@torvale.sandbox', phone: '11987654321' }
  // There is one entry, so the failed attempt has left nothing behind. "Não gostei" arrives as the
  // rating "2", and the customer's number as text.
  expect(feedbackLog).toMatchObject([{ ...customer, rate: '2', category: 'Reclamação', message: 'Trava muito' }])
  // The thanks may appear before the ticket exists, so this waits until the complaint is the
  // newest entry.
  await vi.waitFor(() =>
    expect(incidents[0]).toMatchObject({
      category: { lookupName: 'Reclamação' },
      threads: [{ text: expect.stringContaining('<p>Nota: 2</p><br /><p>Mensagem: Trava muito</p>') }],
    }),
  )
})
