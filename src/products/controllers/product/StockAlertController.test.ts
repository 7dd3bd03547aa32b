import { beforeEach, expect, test } from 'vitest'
import { sandbox } from '#sandbox/index'
import { newVisit, signIn } from './forTests'
import { StockAlertController } from './StockAlertController'

const soldOut = 1003

let notices: string[]
let alert: StockAlertController

beforeEach(() => {
  notices = newVisit()
  alert = new StockAlertController(soldOut)
})

test.each([
  ['  ', '', 'Preencha os campos!'],
  ['', 'ana@torvale.com', 'Preencha o nome!'],
  ['Ana', '  ', 'Preencha o e-mail!'],
  ['Ana', 'ana@torvale', 'Informe um e-mail válido!'],
])('the alert for a sold-out product with "%s" and "%s" asks for more', async (name, email, errorMessage) => {
  alert.type({ name, email })
  await alert.save()
  expect(alert).toMatchObject({ errorMessage, isSaving: false })
})

test('the alert begins with what the shop knows of the customer; what they empty stays empty', () => {
  expect([alert.name, alert.email]).toEqual(['', ''])
  signIn({ nomeRazaoSocial: 'Ana Souza', email: 'ana@torvale.com' })
  expect([alert.name, alert.email]).toEqual(['Ana Souza', 'ana@torvale.com'])
  alert.type({ name: '' })
  expect([alert.name, alert.email]).toEqual(['', 'ana@torvale.com'])
})

test('the alert keeps what was typed until the store has taken it', async () => {
  alert.type({ name: ' Ana ', email: 'ana@torvale.com' })
  sandbox.drop('/aviseme')
  await alert.save()
  expect([alert.name, alert.isSaving, notices]).toEqual([' Ana ', false, ['✗ Falha ao enviar. Tente novamente']])
  sandbox.heal()
  await alert.save()
  expect([alert.name, alert.email]).toEqual(['', ''])
  expect(notices[1]).toMatch(/^✓ Assim que o produto estiver/)
})
