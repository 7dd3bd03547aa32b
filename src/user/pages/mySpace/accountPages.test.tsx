/*
 * Uses the account pages as a customer would, and checks both the texts on the screen and the data
 * that the sandbox keeps for the services. `openAs` signs a customer in and opens the page under
 * test, `fill` and `tap` work on its fields and buttons, and `expectTexts` takes the texts that
 * have to appear and then those that must not. The stored data matters as much as the screen,
 * because a page could report a success without having saved the right values.
 */
import { act, screen, within } from '@testing-library/preact'
import { expect, onTestFinished, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { waitForIdleNetwork } from '#/core/repository/http'
import { DeviceInfo } from '#/platform/DeviceInfo'
import { sendQueuedRecords } from '#/platform/telemetry'
import { expectTexts, fill, getTop, openPageAs, startShop, tap } from '#/routes/pageTest'
import { goBack, push, replaceAll } from '#/routes/stack'
import { getDeviceKeys } from '#/user/repository/devices'
import { receivedRecords } from '#sandbox/analytics/records'
import { pointsMovements } from '#sandbox/checkout/points'
import { findVoucher } from '#sandbox/checkout/vouchers'
import { findCustomer } from '#sandbox/client/customers'
import { getDocuments } from '#sandbox/documents/collections'
import { sandbox } from '#sandbox/index'

/**
 * These objects are the sandbox's own records, so a test sees in them what a page has saved. Some
 * tests change them, and later ones expect the first values again, for example Ana's e-mail
 * address, so the records have to be restored between tests without replacing the objects.
 */
const ana = findCustomer(1001)!
const marcos = findCustomer(1002)!
const bruno = findCustomer(1003)!

/**
 * Opens the account page first, so that the tested page has one below it to return to. Then it
 * waits until the new page is on top, because its code is loaded asynchronously and the queries
 * look into the top page.
 */
async function openAs(customer: number, page: Parameters<typeof push>[0]) {
  await openPageAs(customer, 'MySpacePage')
  void push(page)
  await vi.waitFor(() => expect(getTop().dataset.page).toBe(page))
}

/** Taps "Cancelar" in a dialog, and waits until a request that this shouldn't cause would have been answered. */
async function cancel() {
  await tap('Cancelar')
  await act(waitForIdleNetwork)
}

/**
 * Part of the notice for a weak password. The table below expects it for customer 1004 and rules
 * it out for two others.
 */
const weakPassword = 'sua senha atual pode não ser segura'

test.each([
  ['a guest', undefined, ['Olá, seja bem vindo!', 'Entrar ou criar conta', 'Meus Favoritos'], ['Sair', 'Meus Kudora']],
  [
    'a person',
    1001,
    ['Olá, ANA!', 'ana@torvale.sandbox', 'Sair', 'Meus Endereços', 'Notificações 2', 'Meus Kudora'],
    ['Minhas Empresas', weakPassword],
  ],
  ['a company', 1002, ['Olá, MARCOS!', 'Minhas Empresas', 'Meus Kudora'], ['Meus Endereços', weakPassword]],
  ['a customer with a weak password', 1004, ['Olá, CARLA!', weakPassword], []],
  ['a blocked customer', 1005, ['Olá, DAVI!'], ['Meus Kudora']],
])('the account page for %s', async (_, customer, texts, others) => {
  // A text such as "Notificações 2" joins the title of a row with its badge, so it checks the
  // number of unread messages too.
  await openPageAs(customer, 'MySpacePage')
  await expectTexts(texts, others)
})

// The person has no CPF yet and gets a field for it, while the company must not see the word at
// all. Values are typed with their punctuation and saved without it: "(21) 98888-7777" becomes the
// area code "21" and the number "988887777". For the company the buyer's name changes, and the
// company's own name has to stay as it was.
test.each([
  [
    'a person',
    1011,
    ['Nome IARA PINTO SALES', 'Telefone (11) 96543-2187', 'CPF Adicionar número do CPF', 'E-mail iara@torvale.sandbox'],
    [],
    { Nome: 'Iara Sales Mota', Telefone: '(21) 98888-7777', 'Adicionar número do CPF': '111.444.777-35' },
    { nomeRazaoSocial: 'Iara Sales Mota', cpfCnpj: '11144477735', ddd: '21', telefone: '988887777' },
  ],
  [
    'a company',
    1002,
    ['Nome MARCOS PEREIRA NUNES', 'Telefone (19) 3234-5678'],
    ['CPF'],
    { 'Nome Comprador': 'Marcos Nunes', Telefone: '(11) 3234-5679' },
    { nomeRazaoSocial: 'Metalurgica Vale Forte Ltda', nomeComprador: 'Marcos Nunes', ddd: '11', telefone: '32345679' },
  ],
])('the personal data of %s can be changed', async (_, customer, texts, others, fields, record) => {
  await openAs(customer, 'MyDataPage')
  await expectTexts(texts, others)
  await tap('Alterar dados pessoais')
  // The form is checked for the unwanted texts as well, so a company isn't asked for a CPF there
  // either.
  await expectTexts(['Salvar dados'], others)
  for (const [label, value] of Object.entries(fields)) await fill(label, value)
  await tap('Salvar dados')
  await expectTexts(['Dados alterados com sucesso'])
  expect(findCustomer(customer)!.record).toMatchObject(record)
})

test('a new password needs the old one, six characters and no typing mistake, and then a new sign-in', async () => {
  // Copied before anything is typed, because `ana.password` changes as soon as the new one is
  // saved.
  const { password } = ana
  await openAs(1001, 'ChangePasswordPage')
  await fill('Senha atual', password)
  // Five characters, one fewer than the six required, so the page says that one is left.
  await fill('Nova senha', 'tor17')
  await fill('Confirme senha', 'tor17')
  await tap('Alterar senha')
  await expectTexts(['Restam 1 caracteres'])
  await fill('Nova senha', 'Bancada@77')
  await fill('Confirme senha', 'Bancada@78')
  await tap('Alterar senha')
  await expectTexts(['As senhas são diferentes!'])
  // Neither the short password nor the mistyped one may have been saved.
  expect(ana.password).toBe(password)
  await fill('Confirme senha', 'Bancada@77')
  // Faked only now, so that the steps before run with real timers. The customer is signed out some
  // time after the message, and the test can skip that pause.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  // Also runs if an expectation below fails, so that the next tests get the real timers back.
  onTestFinished(() => void vi.useRealTimers())
  await tap('Alterar senha')
  await expectTexts(['Senha alterada com sucesso'])
  expect(ana.password).toBe('Bancada@77')
  // Lets the three seconds pass at once. The button for guests then shows that the customer has
  // been signed out.
  await act(async () => void (await vi.advanceTimersByTimeAsync(3000)))
  await expectTexts(['Entrar ou criar conta'])
})

test('a new e-mail address must be free, and typed twice without a mistake', async () => {
  await openAs(1001, 'ChangeEmailPage')
  // Typed correctly in both fields, so the form accepts it and the refusal comes from the check
  // for a free address.
  await fill('Novo e-mail', 'bruno@torvale.sandbox')
  await fill('Confirmar e-mail', 'bruno@torvale.sandbox')
  await tap('Alterar e-mail')
  await expectTexts(['Já existe este e-mail cadastrado.'])
  await fill('Novo e-mail', 'ana.lima@torvale.sandbox')
  // Differs from the address above in one letter, "lina" instead of "lima".
  await fill('Confirmar e-mail', 'ana.lina@torvale.sandbox')
  await tap('Alterar e-mail')
  // The first text is the current address, which the disabled field still has to show.
  await expectTexts(['ana@torvale.sandbox', 'Os emails estão diferentes'])
  expect(ana.record.email).toBe('ana@torvale.sandbox')
  await fill('Confirmar e-mail', 'ana.lima@torvale.sandbox')
  await tap('Alterar e-mail')
  await expectTexts(['E-mail alterado com sucesso'])
  expect(ana.record.email).toBe('ana.lima@torvale.sandbox')
})

test('each switch of the privacy page saves its own consent, also for the service that sends the messages', async () => {
  await openAs(1001, 'PrivacyPage')
  // A copy, because the consents in `ana.privacy` change during the test.
  const privacyBefore = { ...ana.privacy }
  // The consents at the start, kept up to date by the loop as what the customer wants.
  const wanted = { sms: false, email: true, push: true }
  for (const [label, name] of [
    ['SMS', 'sms'],
    ['E-mails', 'email'],
    ['Push Notification', 'push'],
  ] as const) {
    // The changes add up over the rounds. After "SMS" all three are true, after "E-mails" only
    // that one is false, and after "Push Notification" only `sms` is still true. Each round thus
    // shows that one switch leaves the other two alone.
    wanted[name] = !wanted[name]
    await tap(label)
    await act(waitForIdleNetwork)
    expect(ana.privacy).toEqual({ ...privacyBefore, ...wanted })
    const switched = within(getTop()).getByRole('switch', { name: label })
    expect(switched.getAttribute('aria-checked')).toBe(String(wanted[name]))
    // The records wait in a queue, so they are sent now instead of at some later time.
    sendQueuedRecords()
    await waitForIdleNetwork()
    const optIns = receivedRecords.map(({ record }) => record).filter(({ event }) => event === 'setOptIn')
    // The list starts with the newest records, and one switch sends a record for each of the three
    // channels. If a channel were missing or came twice, the object made from these pairs would
    // lack a name and the comparison would fail. The values arrive as text, so they are turned
    // into booleans.
    const newest = optIns.slice(0, 3).map(({ channel, value }) => [channel, value === 'true'])
    expect(Object.fromEntries(newest)).toEqual(wanted)
  }
})

test('the store gets the reason for which a customer wants to cancel their account, but not their password', async () => {
  await openAs(1001, 'PrivacyPage')
  await tap('Cancelar conta')
  await expectTexts(['você perderá acesso aos seus Kudora, Vales e todos os dados'])
  await tap('Solicitar cancelamento da conta')
  await expectTexts(['Confirme sua senha'])
  await fill('Senha *', ana.password)
  await fill('Motivo *', 'Mudei de profissão')
  await tap('Cancelar conta')
  await expectTexts(['Solicitação enviada'])
  const [request] = getDocuments('account_delete')
  expect(request).toMatchObject({ id: '1001', fields: { Motivo: 'Mudei de profissão', Email: 'ana@torvale.sandbox' } })
  // Searches the whole request as text, so the password would be found in whichever field it was.
  expect(JSON.stringify(request)).not.toContain(ana.password)
})

test('saved cards show only their last digits, and only the chosen one is removed', async () => {
  // A function, because the cards have to be read again after each step.
  const getSaved = () => ana.cards.map(({ slugCartao }) => slugCartao)
  await openAs(1001, 'CardsPage')
  // The first digits of both cards are ruled out, so a page that shows the whole number fails
  // here.
  await expectTexts(['Visa **** **** **** 1111', 'Master Card **** **** **** 4444'], ['4111', '5555'])
  await tap('Remover o cartão Master Card')
  await expectTexts(['Tem certeza que deseja remover o cartão?', '**** 4444'], ['5555'])
  await cancel()
  // Closing the dialog must not be reported as a failed request either.
  await expectTexts(['Visa', 'Master Card'], ['Verifique sua conexão'])
  // The first round undoes the removal and the second lets it stand. In both the card disappears
  // from the screen at once, before anything is final.
  for (const isUndone of [true, false]) {
    await tap('Remover o cartão Master Card')
    await tap('Remover')
    await expectTexts(['Visa', 'Cartão removido com sucesso'], ['Master Card'])
    if (isUndone) {
      await act(() => screen.getByText('Desfazer').click())
      await expectTexts(['Visa', 'Master Card'])
    }
    dispatchEvent(new Event('pagehide')) // ends the time in which the customer can undo it
    await act(waitForIdleNetwork)
    // Checked only after the time for undoing has ended, because a removal that was merely delayed
    // would show up here.
    expect(getSaved()).toEqual(isUndone ? ['Visa', 'Master Card'] : ['Visa'])
  }
})

test('a new card has each text in its place, and nobody keeps its security code', async () => {
  await openAs(1003, 'CardsPage')
  await tap('Adicionar cartão')
  await expectTexts(['Validade *', '314.159.265-90', '(21) 998877665'])
  await fill('Número do Cartão *', '4929 7712 3300 4585')
  await fill('Nome do Titular *', 'Rosa Alves')
  await fill('Validade *', '05/39')
  await fill('Código de Segurança *', '917')
  await fill('CPF do Titular do Cartão *', '223.606.797-67')
  await fill('Telefone de Contato *', '(11) 3234-5678')
  await tap('Adicionar cartão')
  await expectTexts(['Visa **** **** **** 4585'], ['ROSA', '917'])
  const [card] = bruno.cards
  // The typed texts change on their way: the numbers lose their punctuation, the name gets
  // capitals, and "05/39" is split into the month "05" and the year "2039".
  expect(card).toMatchObject({
    numeroCartao: '4929771233004585',
    nomeCartao: 'ROSA ALVES',
    mesCartao: '05',
    anoCartao: '2039',
    documentoCartao: '22360679767',
    telefoneCartao: '1132345678',
  })
  // Looks at the values of all fields, so the code would be noticed under any name.
  expect(Object.values(card!)).not.toContain('917')
})

test('a new address has each text in its place', async () => {
  await openAs(1003, 'AddressPage')
  await tap('Adicionar endereço')
  await expectTexts(['Salvar novo endereço'])
  await fill('Tipo de endereço *', 'Galpão')
  await fill('Nome do destinatário *', 'Rosa Alves')
  await fill('CEP *', '01310-200')
  // The city and the state come from the postal code. Waiting for them here keeps a late answer
  // from arriving while the next fields are being filled.
  await expectTexts(['São Paulo', 'SP'])
  await fill('Rua/Avenida *', 'Travessa dos Ferreiros')
  await fill('Número *', '31')
  await fill('Complemento (opcional)', 'Fundos')
  await fill('Bairro *', 'Bela Vista')
  await fill('Telefone de contato *', '(19) 3234-5678')
  await fill('Informações adicionais (opcional)', 'Tocar a campainha')
  await tap('Salvar novo endereço')
  // The customer's first address becomes the main one without being chosen.
  await expectTexts([
    'Endereço Principal',
    'Galpão Travessa dos Ferreiros, 31 Compl. : Fundos CEP 01310-200 - São Paulo/SP ROSA ALVES - (19) 3234-5678',
  ])
  // An array has to match in its length too, so this also shows that exactly one address was
  // saved. The neighbourhood and the further information don't appear in the text above, so their
  // places can be checked only here.
  expect(bruno.addresses).toMatchObject([
    {
      tipoEndereco: 'Galpão',
      responsavel: 'Rosa Alves',
      bairro: 'Bela Vista',
      informacoesAdicionais: 'Tocar a campainha',
    },
  ])
})

// Each row names the line on the home page, the entry to tap and the line afterwards. Both
// companies have the same postal code, so only the first word, "METALURGICA" or "VALE", shows that
// the choice worked.
test.each([
  ['address', 1001, 'Enviar para ANA - São Paulo 01310-100', 'Oficina', 'Enviar para ANA - Campinas 13010-111', []],
  [
    'active company',
    1002,
    'Enviar para METALURGICA - Campinas 13015-904',
    'VALE FORTE USINAGEM LTDA',
    'Enviar para VALE - Campinas 13015-904',
    ['FILIAL SUL'],
  ],
])(
  'the home page says where orders go, and lets the customer choose another %s',
  async (_, customer, old, choice, chosen, others) => {
    await openPageAs(customer, 'HomePage')
    await expectTexts([old])
    await tap(old)
    await expectTexts([choice], others)
    await tap(choice)
    // The old line has to be gone, so the page can't show both destinations.
    await expectTexts([chosen], [old])
  },
)

test('the chosen address becomes the main one, and the chosen one is removed, unless the customer cancels', async () => {
  // Leaves out addresses that aren't active, so a removed address counts as gone even if its data
  // is still there.
  const getSaved = () => ana.addresses.filter(({ isActive }) => isActive).map(({ id, bitPrincipal }) => [id, bitPrincipal])
  await openAs(1001, 'AddressPage')
  await expectTexts(['Endereço Principal Casa Avenida Paulista, 1578', 'Definir como endereço principal Oficina Rua Barão'])
  await tap('Definir como endereço principal')
  await expectTexts(['Endereço Principal Oficina Rua Barão', 'Definir como endereço principal Casa Avenida Paulista'])
  // Checks both addresses, because the old main address has to lose its mark when the other one
  // gets it.
  expect(getSaved()).toEqual([
    [11, false],
    [12, true],
  ])
  await tap('Editar Endereço')
  await expectTexts(['Atualizar endereço', 'Oficina', '13010-111', 'Rua Barão de Jaguara', '(11) 987654321'])
  await fill('Número *', '907')
  await tap('Atualizar endereço')
  await expectTexts(['Rua Barão de Jaguara, 907', 'Avenida Paulista, 1578', 'Endereço atualizado com sucesso'])
  // An edit has to change the saved address and must not add another one.
  expect(getSaved()).toHaveLength(2)
  await tap('Remover Casa')
  await expectTexts(['Avenida Paulista, 1578 - Apto 72 - São Paulo/SP'])
  await cancel()
  // The address was named in the dialog, but nothing may be removed before the confirmation.
  expect(getSaved()).toHaveLength(2)
  await tap('Remover Casa')
  await tap('Remover')
  await expectTexts(['Rua Barão de Jaguara, 907', 'Endereço excluído com sucesso'], ['Avenida Paulista'])
  expect(getSaved()).toEqual([[12, true]])
  expect(within(getTop()).queryByRole('button', { name: 'Remover Oficina' })).toBeNull() // the only address is needed for orders
})

test.each([
  ['address', 1001, 'NewAddressPage', 'Escolher um endereço cadastrado', 'Oficina', 'Falha ao usar este endereço'],
  [
    'company',
    1002,
    'NewCompanyPage',
    'Escolher uma empresa cadastrada',
    'VALE FORTE USINAGEM LTDA',
    'Falha ao usar esta empresa',
  ],
] as const)(
  'in place of a new %s, a customer can choose a saved one for an order, and the list closes only once the choice is saved',
  async (_, customer, page, button, choice, failure) => {
    // Builds the stack by hand instead of using `openAs`, because the list has to return to the
    // cart.
    await startShop({ customer })
    const { userController } = scope
    // A postal code from an earlier shipping estimate. It must be empty once the saved entries are
    // shown, so that it can't compete with the chosen address.
    userController.setZipCodeShippingSimulator('30130010')
    void replaceAll('CartPage')
    void push(page, { isDeliveryFlow: true })
    await tap(button)
    await expectTexts([choice, 'Confirmar'])
    expect(userController.zipCodeShippingSimulator).toBe('')
    // Requests with this method now get lost, so the choice can't be saved. The list has to stay
    // open with a message, and the delivery must not be marked for a new check.
    sandbox.drop('PUT')
    await tap(choice)
    await expectTexts([failure, choice])
    expect(userController.revalidateDelivery).toBe(false)
    sandbox.heal()
    // The same choice works once the connection is back. Now the list and the page below it close,
    // and the cart learns that the delivery has to be checked again.
    await tap(choice)
    await vi.waitFor(() => expect(getTop().dataset.page).toBe('CartPage'))
    expect(userController.revalidateDelivery).toBe(true)
  },
)

test('a new company has each text in its place, and the chosen one becomes the main one', async () => {
  await openAs(1002, 'CompanyPage')
  await expectTexts([
    'METALURGICA VALE FORTE LTDA CNPJ: 18.276.450/0001-77 Rua Doutor Quirino, 1001 Campinas/SP',
    'VALE FORTE USINAGEM LTDA CNPJ: TR.4V4.L30/0001-60 Rua Doutor Quirino, 1002',
  ])
  await tap('Definir como empresa principal')
  await expectTexts(['Empresa Principal VALE FORTE USINAGEM LTDA'])
  await tap('Adicionar uma nova empresa')
  await expectTexts(['Salvar nova empresa', '“Microempreendedor Individual (MEI)”', 'a opção “Não Contribuinte”'])
  // This number contains letters, which the field has to accept and the saved company has to keep.
  await fill('CNPJ *', '12.ABC.345/01DE-35')
  await fill('Razão Social *', 'Vale Forte Norte')
  // this postal code tells the street, but not the neighbourhood
  const place = { cep: '01310100', logradouro: 'Avenida Paulista', bairro: '', localidade: 'São Paulo', uf: 'SP' }
  sandbox.answer('/01310100', 200, place)
  await fill('CEP *', '01310-100')
  await expectTexts(['Avenida Paulista'])
  await fill('Bairro *', 'Cerqueira César')
  await fill('Número *', '77')
  await fill('Telefone de contato *', '(11) 3234-5678')
  await fill('E-mail para nota fiscal *', 'nf@valeforte.sandbox')
  // Chosen first only to fill in a registration number that has to disappear when the type
  // changes.
  await fill('Tipo de Contribuinte *', 'Não Contribuinte com IE')
  await fill('Inscrição estadual *', '110042490114')
  await fill('Tipo de Contribuinte *', 'Contribuinte')
  // The number typed for the other type must be gone, so it can't be saved for this one by
  // mistake.
  await expectTexts(['Inscrição estadual'], ['110042490114'])
  await fill('Inscrição estadual *', '110042490115')
  await fill('Inscrição a SUFRAMA', '201234567')
  await tap('Salvar nova empresa')
  await expectTexts(['VALE FORTE NORTE CNPJ: 12.ABC.345/01DE-35 Avenida Paulista, 77', 'Empresa criada com sucesso'])
  // The second company keeps the mark that it got above. The new one is last in the list and
  // doesn't take it over.
  expect(marcos.companies.map(({ bitPrincipal }) => bitPrincipal)).toEqual([false, true, false, false])
  // The phone number belongs to the address of the company, and there too it is split into area
  // code and number.
  expect(marcos.companies.at(-1)).toMatchObject({
    tipoContribuinte: 'CONTRIBUINTE',
    rgIe: '110042490115',
    inscricaoSuframa: '201234567',
    emailNf: 'nf@valeforte.sandbox',
    enderecos: [{ ddd: '11', telefone: '32345678', bairro: 'Cerqueira César' }],
  })
  // The new company is the last one on the page, so its button is the last one too. The form then
  // has to show the saved values again.
  await act(() => within(getTop()).getAllByText('Editar Empresa').at(-1)!.click())
  await expectTexts(['Atualizar empresa', 'Vale Forte Norte', '110042490115', '201234567', 'nf@valeforte.sandbox'])
})

test('only this phone is marked as active; the customer signs another one out, and then all of them', async () => {
  await startShop({ customer: 1010 })
  // The sign-in registers this phone in the background. The page must not open before that, or its
  // list could lack the phone.
  await vi.waitFor(async () => expect(await getDeviceKeys(1010)).toContain(DeviceInfo.deviceKey))
  void replaceAll('MySpacePage')
  void push('LoginDevicePage')
  // The devices differ in their keys, and only the one with the key of this phone may have the
  // mark. The unwanted texts are the titles of the other two with the mark in front.
  await expectTexts(
    [`Ativo Agora - ${DeviceInfo.title}`, 'Windows - 11 Chrome 149', 'SM-A155M - Android 14 A155MUBS4'],
    ['Ativo Agora - Chrome 149', 'Ativo Agora - A155MUBS4'],
  )
  // The third row is the old phone, as the texts after the tap confirm.
  const [, , oldPhone] = within(getTop()).getAllByRole('button', { name: 'Desconectar' })
  await act(() => oldPhone!.click())
  // Compares all keys, so it would also notice if the wrong device had been signed out.
  await vi.waitFor(async () => expect(await getDeviceKeys(1010)).toEqual([DeviceInfo.deviceKey, 'web-1010']))
  await expectTexts(['Ativo Agora', 'Windows'], ['SM-A155M'])
  await tap('Sair de todos os locais')
  await cancel()
  await expectTexts(['Ativo Agora', 'Windows'])
  // The cancelled dialog must leave both remaining devices signed in.
  expect(await getDeviceKeys(1010)).toHaveLength(2)
  await tap('Sair de todos os locais')
  // The button of the dialog. Signing out everywhere includes this phone, so the page for guests
  // follows.
  await tap('Sair')
  await expectTexts(['Entrar ou criar conta'])
  expect(await getDeviceKeys(1010)).toEqual([])
})

/**
 * At 15:00 UTC it is the same day in Brazil, so the expected dates don't depend on the time of
 * day. The end lies far in the future, so that nothing expires while these tests are in use.
 */
const given = new Date('2026-03-02T15:00Z')
const ends = new Date('2098-05-10T15:00Z')

test('the points page shows the balance, and for each movement its dates and value', async () => {
  // Gives the first movement known dates, because the page is expected to show them word for word.
  Object.assign(pointsMovements(1001)[0]!, { date: given, ends })
  await openAs(1001, 'KudoraPage')
  await expectTexts(['Kudora Disponíveis: 12.500 Kudora', '349 Pts Em Liberação', '500 Pts Débito', '12.800 Pts Crédito'])
  await tap('349 Pts')
  // The value follows from the rule checked below, 100 points for R$ 1,00, so 349 points are worth
  // R$ 3,49.
  await expectTexts(['Data Recebida 02/03/2026 Expira 10/05/2098 Valor R$ 3,49 Compra no site'])
  await tap('Veja o regulamento completo')
  await expectTexts(['Regra para Ganho de Kudora', '100 pontos = R$ 1,00 em desconto'])
})

// The second list of each row has amounts of the other kinds. Without it, a choice that filters
// nothing would pass as well.
test.each([
  ['Kudora Em Liberação', ['349 Pts'], ['500 Pts', '200 Pts', '150 Pts', '80 Pts']],
  ['Kudora Expirados/Cancelados', ['150 Pts', '80 Pts'], ['349 Pts', '500 Pts', '200 Pts']],
  ['Kudora Ganhos', ['12.800 Pts', '200 Pts'], ['349 Pts', '500 Pts', '150 Pts']],
  ['Kudora Utilizados', ['500 Pts'], ['349 Pts', '200 Pts', '150 Pts', '80 Pts']],
])('the choice "%s" shows only these points', async (choice, texts, others) => {
  await openAs(1001, 'KudoraPage')
  await fill('Mostrar', choice)
  await expectTexts(texts, others)
})

test('each voucher shows its own dates, discount, state and code', async () => {
  // This page writes years with two digits, so 2098 appears as "98".
  Object.assign(findVoucher('VALE25')!, { given, ends })
  await openAs(1001, 'MyValleysPage')
  // A voucher without dates has to leave out their labels too, so the text for "VALESEMDATA" goes
  // straight from the discount to the state. The other rows cover a percentage, a used voucher and
  // an expired one.
  await expectTexts(
    [
      'Gerado em 02/03/26 Desconto R$ 25,00 Válido até 10/05/98 Situação Disponível Vale: VALE25',
      'Desconto R$ 5,00 Situação Disponível Vale: VALESEMDATA',
      'Desconto 15%',
      'Situação Utilizado Vale: VALEUSADO',
      'Situação Vencido Vale: VALEVENCIDO',
    ],
    ['VALEFORTE'],
  )
  await tap('Copiar VALE25')
  await expectTexts(['Código do vale copiado'])
  // The message alone doesn't show which code was copied, so the clipboard is read.
  expect(await navigator.clipboard.readText()).toBe('VALE25')
})

// The last row is a company without vouchers. It would show those of the buyer's other company if
// the page asked for all of them together.
test.each([
  ['KudoraPage', 'Metalurgica Vale Forte Ltda', 'Kudora Disponíveis: 48.000 Kudora'],
  ['MyValleysPage', 'Metalurgica Vale Forte Ltda', 'Desconto R$ 80,00'],
  ['MyValleysPage', 'Vale Forte Usinagem Ltda', 'Você não possui vales nesta empresa!'],
] as const)('on %s, a buyer sees only what the chosen company (%s) has', async (page, company, text) => {
  await openAs(1002, page)
  sandbox.answer('trazerTodos=true', 500) // with this, the services add what the buyer's other companies have
  await expectTexts(['Escolha uma das empresas', 'Vale Forte Usinagem Ltda TR.4V4.L30/0001-60'])
  await tap(company)
  await expectTexts([text])
})

/** The elements for which pages wait until they are on the screen, each with the function that says so. */
const awaitedElements = new Map<Element, () => void>()
// Without a real layout nothing would ever scroll into view. This observer only remembers the
// element and how to report it as visible, and `scrollToEnd` does that later. It is a normal
// function because an arrow function can't be called with `new`, and the returned object takes the
// place of the instance.
vi.stubGlobal('IntersectionObserver', function createObserver(onChange: (entries: object[]) => void) {
  const observe = (element: Element) => awaitedElements.set(element, () => onChange([{ isIntersecting: true }]))
  return { observe, disconnect: () => undefined }
})

async function scrollToEnd() {
  const end = await vi.waitFor(() => {
    const elements = [...awaitedElements.keys()]
    // Elements of closed pages stay in the map, because `disconnect` removes nothing, so the
    // search is limited to the top page. If there is none yet, the failure makes `waitFor` try
    // again.
    return elements.find(element => getTop().contains(element)) ?? expect.fail('the page doesn’t wait for its end')
  })
  await act(awaitedElements.get(end)!)
}

const isDisabled = (name: string) => within(getTop()).getByRole<HTMLButtonElement>('button', { name }).disabled

test('a customer becomes an affiliate only if they have read and accepted the terms, and leaves only after a confirmation', async () => {
  // The state is kept in two places, the customer's record and their consents, and both have to
  // change together.
  const getState = () => [!!ana.record.parceiroAtivo, ana.privacy.termoAceiteAfiliados]
  await openAs(1001, 'AffiliateProgramPage')
  // Two ways to leave the terms without accepting them, the way back and the button "Cancelar".
  // Both are tried after reading to the end, so reading alone must not make anyone an affiliate.
  for (const leave of [() => act(goBack), cancel]) {
    await tap('Quero ser afiliado')
    await expectTexts(['Leia os termos de uso antes de aceitar.'])
    expect(isDisabled('Aceitar')).toBe(true)
    await scrollToEnd()
    expect(isDisabled('Aceitar')).toBe(false)
    await leave()
    await expectTexts(['Quero ser afiliado'])
    await act(waitForIdleNetwork)
    expect(getState()).toEqual([false, false])
  }
  await tap('Quero ser afiliado')
  await expectTexts(['Leia os termos de uso antes de aceitar.'])
  await scrollToEnd()
  await tap('Aceitar')
  await expectTexts(['Já sou afiliado', 'Parar afiliação'])
  expect(getState()).toEqual([true, true])

  await tap('Parar afiliação')
  await cancel()
  await expectTexts(['Já sou afiliado'])
  // The cancelled dialog must change neither of the two places.
  expect(getState()).toEqual([true, true])
  await tap('Parar afiliação')
  await tap('Encerrar')
  await expectTexts(['Quero ser afiliado'], ['Já sou afiliado'])
  expect(getState()).toEqual([false, false])
})

test('a customer takes part in the prize draw only if they have read, ticked and confirmed its terms', async () => {
  // Two orders with three numbers in all, which is the total expected below. One number contains a
  // hyphen, and the page has to show "1-23456" as "123456".
  const orders = [
    { codPedido: 9103901, numerosDaSorte: ['012345', '1-23456'] },
    { codPedido: 9103902, numerosDaSorte: ['298765'] },
  ]
  sandbox.answer('/numeros-da-sorte/cliente/1001', 200, { results: orders })
  await openAs(1001, 'PrizeDrawPage')
  const privacyBefore = { ...ana.privacy }
  await expectTexts(['é necessário o aceite dos Termos'], ['Total de Números da Sorte'])
  // Both rounds read the terms and tick the box, but the first leaves with the way back and only
  // the second confirms.
  for (const isConfirmed of [false, true]) {
    await tap('Termos e Condições da Campanha')
    await expectTexts(['Leia os termos até o fim para aceitar.'])
    // The box is disabled by a fieldset around it, so its own `disabled` property would still be
    // false.
    expect(within(getTop()).getByRole('checkbox').matches('fieldset:disabled *')).toBe(true)
    await scrollToEnd()
    // Reading to the end frees the box but not the button. In the second round this also shows
    // that the tick from the first one wasn't kept.
    expect(isDisabled('CONFIRMAR')).toBe(true)
    await tap('Aceito os termos e Condições')
    if (isConfirmed) await tap('CONFIRMAR')
    else await act(goBack)
    await act(waitForIdleNetwork)
    await expectTexts([isConfirmed ? 'Total de Números da Sorte: 3 Números' : 'é necessário o aceite dos Termos'])
    // Compares all consents, so that accepting these terms can't change another one unnoticed.
    expect(ana.privacy).toEqual({ ...privacyBefore, termoSorteio: isConfirmed })
  }
  await tap('9103901')
  // Two numbers need the plural and one the singular, so both forms are checked.
  await expectTexts(['Nº Pedido com 2 Números da sorte 9103901 Números da Sorte 012345, 123456', 'com 1 Número da sorte 9103902'])
  await tap('Termos e Condições da Campanha')
  // Terms that were accepted can still be read, but there is nothing left to confirm.
  await expectTexts(['Você já aceitou os termos'], ['CONFIRMAR'])
})
