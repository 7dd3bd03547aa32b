/*
 * Tests the sign-in page at two levels. The first two tests register pages and render the page
 * stack by hand, to check the stack and the messages of one field. The others start the whole
 * shop, go through the visible labels as a customer would, and then look into the sandbox's
 * customers and mailbox. The stack and `scope` are shared by the whole module, so a test sets them
 * up anew before it renders.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { afterEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { UserModel } from '#/core/models/UserModel'
import { PageStack } from '#/routes/PageStack'
import { expectTexts, fill, startShop, tap } from '#/routes/pageTest'
import { push, registerPage, replaceAll, stack } from '#/routes/stack'
import { UserController } from '#/user/controllers/UserController'
import { findByEmail, findCustomer } from '#sandbox/client/customers'
import { mailbox } from '#sandbox/client/mailbox'
import { LoginPage } from './LoginPage'

// A tree left over from an earlier test would stay in the document, where `screen` would find its
// fields too.
afterEach(cleanup)

// Without a cover, the stack goes from cart and login to cart and delivery. With the search page
// on top, login is removed from the middle, and `next` isn't opened.
test.each([
  ['is replaced by the next step of the purchase', false, ['CartPage', 'OrderSelectDeliveryPage']],
  ['only closes if another page was opened over it', true, ['CartPage', 'SearchPage']],
])('after a sign-in, the page %s', async (_, isCovered, expected) => {
  scope.userController = new UserController()
  for (const name of ['CartPage', 'OrderSelectDeliveryPage', 'SearchPage'] as const) registerPage(name, () => <p>{name}</p>)
  registerPage('LoginPage', LoginPage)
  void replaceAll('CartPage')
  render(<PageStack />)
  // `void` makes the callback return undefined. If it returned a promise, `act` would become
  // asynchronous and need an `await`.
  act(() => void push('LoginPage', { next: 'OrderSelectDeliveryPage' }))
  if (isCovered) act(() => void push('SearchPage'))
  // Signs in from outside the login steps, so the page closes through its effect on `user`, not
  // through the controller's callback. Setting the field alone tells nobody; the listeners must be
  // notified.
  act(() => {
    scope.userController.user = UserModel.fromJson({ codCliente: 1001 })
    scope.userController.notifyListeners()
  })
  await vi.waitFor(() => expect(stack.entries.map(({ name }) => name)).toEqual(expected))
})

test('the first field shows a message only after "Continuar", until the next change', () => {
  scope.userController = new UserController()
  registerPage('LoginPage', LoginPage)
  void replaceAll('LoginPage')
  render(<PageStack />)
  const field = screen.getByLabelText('E-mail, CPF ou CNPJ')
  // `queryByRole` gives null when there is no alert, which the optional chaining turns into the
  // undefined expected below.
  const getMessage = () => screen.queryByRole('alert')?.textContent
  const type = (value: string) => fireEvent.input(field, { target: { value } })
  const submit = () => fireEvent.click(screen.getByText('Continuar'))

  submit()
  expect(getMessage()).toBe('Preencha esse campo!')
  type('1')
  expect(getMessage()).toBeUndefined()
  submit()
  expect(getMessage()).toBe('CPF inválido.')
  // Eight digits are still incomplete, but the message stays away because nothing was submitted
  // since the change.
  type('11222333')
  expect(getMessage()).toBeUndefined()
})

async function openSignIn() {
  await startShop()
  void replaceAll('MySpacePage')
  await tap('Entrar ou criar conta')
}

async function findAccount(login: string) {
  await openSignIn()
  await fill('E-mail, CPF ou CNPJ', login)
  await tap('Continuar')
}

test('somebody who knows only the CPF doesn’t get to read its owner’s e-mail; a key from that e-mail opens the account', async () => {
  const email = 'ana@torvale.sandbox'
  await findAccount('529.982.247-25')
  // The second list holds texts that must not appear. The mask keeps the length: the 15 characters
  // after the @ become a first letter, 13 asterisks and a last letter.
  await expectTexts(['Digite sua senha', 'Conta a**@t*************x'], [email])
  await tap('Entrar de outra forma')
  await expectTexts(['Receber chave de acesso por e-mail a**@t*************x'], [email])
  await tap('Receber chave de acesso por e-mail')
  await expectTexts(['Enviada para a**@t*************x', 'Reenviar chave em'], [email])
  // Takes the first six digits in a row from the newest mail. No button follows, because the
  // complete key is enough to move on.
  await fill('Chave de 6 dígitos', /\d{6}/.exec(mailbox.newest(email)!)![0])
  await expectTexts(['Deseja alterar sua senha?'])
  await tap('Agora não')
  await expectTexts(['Olá, ANA!', email])
})

test('a customer with several accounts sees whose they are, without the whole e-mail, and gets into the chosen one', async () => {
  const email = 'fabio@torvale.sandbox'
  await findAccount(email)
  await expectTexts(['Fabio Mendes Luz fa*io@t*************x', 'Mendes Reformas Ltda fa*io@t*************x'], [email])
  await tap('Mendes Reformas Ltda')
  await fill('Senha', 'Oficina#2026')
  await tap('Entrar')
  await expectTexts(['Olá, FABIO!', 'Minhas Empresas'])
})

test('a customer with a weak password is asked for another one after the sign-in', async () => {
  await findAccount('carla@torvale.sandbox')
  await fill('Senha', '123456')
  await tap('Entrar')
  await expectTexts(['sua senha atual pode não ser segura'])
  await fill('Nova senha', 'Bancada@77')
  // Differs from the new password only in the case of its first letter, which must count as
  // different and leave the stored password unchanged.
  await fill('Confirme senha', 'bancada@77')
  await tap('Alterar senha')
  await expectTexts(['As senhas são diferentes!'])
  expect(findCustomer(1004)!.password).toBe('123456')
  await fill('Confirme senha', 'Bancada@77')
  await tap('Alterar senha')
  await expectTexts(['Olá, CARLA!', 'Senha alterada com sucesso'])
  expect(findCustomer(1004)!.password).toBe('Bancada@77')
})

// Each row holds the account type, the texts by field label, the boxes to tick, and the expected
// record and consents. Punctuation is dropped and the phone number split: '(11) 98765-0002' is
// stored as '11' and '987650002'.
test.each([
  [
    'Pessoa física',
    { Nome: 'Vera Prado Lima', CPF: '390.533.447-05', 'E-mail': 'vera@torvale.sandbox', Telefone: '(11) 98765-0002' },
    ['Notificações', 'WhatsApp'],
    { tipoPessoa: 'F', nomeRazaoSocial: 'Vera Prado Lima', cpfCnpj: '39053344705', ddd: '11', telefone: '987650002' },
    { email: false, sms: false, push: true, whatsapp: true },
  ],
  [
    'Pessoa jurídica',
    {
      'Razão social': 'Prado Ferragens',
      'Nome Comprador': 'Vilma Prado',
      CNPJ: '61.189.288/0001-89',
      'E-mail': 'compras@prado.sandbox',
      Telefone: '(19) 3234-5678',
    },
    ['SMS', 'WhatsApp'],
    {
      tipoPessoa: 'J',
      nomeRazaoSocial: 'Prado Ferragens',
      nomeComprador: 'Vilma Prado',
      cpfCnpj: '61189288000189',
      ddd: '19',
      telefone: '32345678',
    },
    { email: false, sms: true, push: false, whatsapp: true },
  ],
])('a new account (%s) has the typed data and only the ticked consents', async (type, fields, ticked, record, consents) => {
  await openSignIn()
  await tap('Criar conta')
  await tap(type)
  await expectTexts(['Quero receber ofertas por (opcional)'])
  for (const [label, text] of Object.entries(fields)) await fill(label, text)
  for (const name of ticked) await tap(name)
  await fill('Senha', 'Bancada@77')
  await fill('Confirme senha', 'Bancada@77')
  await tap('Criar conta')
  // Everything but the terms is filled in here, so this attempt must stop at their message and
  // create no account.
  await expectTexts(['Aceite os termos para criar a conta.'], ['Já existe este e-mail cadastrado.'])
  expect(findByEmail(fields['E-mail'])).toEqual([])

  await tap('Li e aceito os termos de uso e a política de privacidade')
  await tap('Criar conta')
  // Fits both rows, since the person's and the buyer's first names begin with V.
  await expectTexts(['Olá, V', fields['E-mail']])
  const [account] = findByEmail(fields['E-mail'])
  expect(account).toMatchObject({ record, password: 'Bancada@77' })
  // Polled, because the consents may arrive after the account itself.
  await vi.waitFor(() => expect(account!.privacy).toMatchObject({ ...consents, termoAceite: true, termoSorteio: false }))
})
