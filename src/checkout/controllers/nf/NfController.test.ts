/*
 * Saves the invoice form against the sandbox service and checks the stored customer record, the
 * notices and the stack of open pages. A save changes `record` itself, so the tests read the
 * result there, and the setup has to clear it each time. `open` pushes the form before it creates
 * the controller, which needs the id of its own page.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { UserModel } from '#/core/models/UserModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { push, replaceAll, stack } from '#/routes/stack'
import { UserController } from '#/user/controllers/UserController'
import { findCustomer } from '#sandbox/client/customers'
import { sandbox } from '#sandbox/index'
import { NfController, validateNameField } from './NfController'

const { record } = findCustomer(1001)!
const cpf = '11144477735'
let notices: [isError: boolean, text: string][]
const pages = () => stack.entries.map(({ name }) => name)

beforeEach(() => {
  notices = []
  delete record.notaFiscal
  vi.spyOn(OurSnackbar, 'snackBarOf').mockImplementation((isError, text) => void notices.push([isError, text]))
  scope.userController = new UserController()
  const identityNumber = '345678901' // is no state registration, unless the person is a farmer
  scope.userController.user = UserModel.fromJson({ ...record, rgIe: identityNumber })
  void replaceAll('Paymentpage')
})

function open(fromSummary: boolean) {
  // The review must lie below the form, because saving then closes the form to get back there.
  // Otherwise saving replaces the form with the review, so both ways end with the same pages.
  if (fromSummary) void push('OrderSummaryPage')
  void push('NFPage', { fromSummary })
  return new NfController(stack.top!.id, scope.userController.user!, fromSummary)
}

test.each([
  [true, '52998224725'],
  [false, ''],
])(
  'the review shows the new data, even if the customer can’t be loaded again. The form was opened from the review: %s',
  async (fromSummary, prefilledCpf) => {
    const controller = open(fromSummary)
    // No recipient is saved yet, so the form is filled from the customer's own record, but with
    // their CPF only if it was opened from the review.
    expect(controller.formData).toMatchObject({ cpf: prefilledCpf, isRuralProducer: false })
    controller.setFields({ name: ' Rita Souza ', cpf: '111.444.777-35', phone: '(11) 987654321' })
    // The reload after saving now fails, so the new name and CPF can only come from the answer to
    // the save.
    sandbox.drop('/cliente/1001')
    await controller.continueNF()
    expect(record.notaFiscal).toEqual({
      nome: 'Rita Souza',
      cpf,
      ddd: '11',
      telefone: '987654321',
      produtorRural: false,
      inscricaoEstadual: '',
    })
    expect(notices).toEqual([[false, 'Dados da nota fiscal atualizados com sucesso']])
    expect(pages()).toEqual(['Paymentpage', 'OrderSummaryPage'])
    expect(scope.userController.user).toMatchObject({ nameNF: 'Rita Souza', documentNFPersonalized: '111.444.777-35' })
    expect(open(true).formData).toMatchObject({ name: 'Rita Souza', cpf, phone: '11987654321' })
  },
)

const invoice = { nome: 'Rita Souza', cpf, ddd: '11', telefone: '987654321', produtorRural: false, inscricaoEstadual: '' }

/** Opens the form with a saved recipient, whom another phone then changes. Here, the customer changes only the phone number. */
function openOutdatedForm(savedElsewhere: Partial<typeof invoice>) {
  record.notaFiscal = invoice
  scope.userController.user = UserModel.fromJson(record)
  const controller = open(true)
  // This must come after `open`, because the controller finds changed fields by comparing them
  // with the form as it was opened.
  record.notaFiscal = { ...invoice, ...savedElsewhere }
  controller.setFields({ phone: '(11) 912340000' })
  return controller
}

test('if the customer changes only the phone number, a recipient that was saved elsewhere meanwhile stays', async () => {
  const savedElsewhere = { nome: 'Davi Prado', cpf: '52998224725' }
  await openOutdatedForm(savedElsewhere).continueNF()
  // Only the area code 11 and the number 912340000 are sent, since the name and the CPF weren't
  // touched. The save succeeds, yet the notice is an error, because the form still names Rita
  // Souza.
  expect(record.notaFiscal).toEqual({ ...invoice, ...savedElsewhere, telefone: '912340000' })
  expect(scope.userController.user).toMatchObject({ nameNF: 'Davi Prado', documentNFPersonalized: '529.982.247-25' })
  expect(notices).toEqual([[true, expect.stringContaining('mudaram: Davi Prado, CPF 529.982.247-25')]])
})

test('a recipient whose CPF the service writes with dots counts as the same one', async () => {
  await openOutdatedForm({ cpf: '111.444.777-35' }).continueNF()
  // The CPFs are compared with ===, so 111.444.777-35 must have become 11144477735 by then.
  expect(notices).toEqual([[false, 'Dados da nota fiscal atualizados com sucesso']])
})

test('a customer who signs out while the form is being saved sees no notice', async () => {
  const saving = openOutdatedForm({ nome: 'Davi Prado' }).continueNF()
  // The save has started but isn't awaited yet, so its answer finds no matching customer and the
  // controller stops before any notice.
  await scope.userController.signOut()
  await saving
  expect(notices).toEqual([])
})

test('a lost answer isn’t a failure', async () => {
  const controller = open(false)
  controller.setFields({ cpf: '111.444.777-35' })
  sandbox.lose('/notafiscal')
  await controller.continueNF()
  expect([notices, pages()]).toEqual([
    [[false, 'Dados da nota fiscal atualizados com sucesso']],
    ['Paymentpage', 'OrderSummaryPage'],
  ])
})

const failure = 'Falha ao atualizar dados da nota fiscal'
// The CPF "1" is enough for a refusal, so that row prepares nothing. The last two rows answer with
// status 200, which alone doesn't count as saved.
test.each([
  ['no connection', () => sandbox.drop('/notafiscal'), failure],
  ['a refusal', () => {}, 'Nome ou CPF inválido'],
  ['a refusal without a reason', () => sandbox.answer('/notafiscal', 200, { results: { response: false } }), failure],
  ['neither yes nor no', () => sandbox.answer('/notafiscal', 200, { results: {} }), failure],
])('%s: a notice says so, and the form stays as it is', async (_, fail, text) => {
  const controller = open(false)
  controller.setFields({ cpf: '1' })
  fail()
  await controller.continueNF()
  expect([notices, pages().at(-1), controller.isSaving, controller.formData.cpf]).toEqual([[[true, text]], 'NFPage', false, '1'])
})

// Both limits are inclusive and apply after trimming: " Anab " has 6 characters but counts as 4,
// and the 42 of the fourth row count as 40.
test.each([
  ['   ', 'Preencha esse campo!'],
  [' Anab ', 'Mínimo 5 caracteres!'],
  ['a'.repeat(41), 'Máximo 40 caracteres!!'],
  [` ${'a'.repeat(40)} `, undefined],
  ['Ana B', undefined],
])('the name %j', (name, error) => expect(validateNameField(name)).toBe(error))
