import { beforeEach, expect, test } from 'vitest'
import { sandbox } from '#sandbox/index'
import { signIn, startVisit } from './fixtures'
import { StockAlertController } from './StockAlertController'

const soldOut = 1003

let notices: string[]
let alert: StockAlertController

beforeEach(() => {
  notices = startVisit()
  alert = new StockAlertController(soldOut)
})

test.each([
  ['  ', '', 'Preencha os campos!'],
  ['', 'ana@torvale.com', 'Preencha o nome!'],
  ['Ana', '  ', 'Preencha o e-mail!'],
  ['Ana', 'ana@torvale', 'Informe um e-mail válido!'],
])('the alert for a sold-out product with "%s" and "%s" asks for more', async (name, email, errorMessage) => {
  alert.setFields({ name, email })
  await alert.saveAlert()
  expect(alert).toMatchObject({ errorMessage, isSaving: false })
})

test('the alert begins with what the shop knows of the customer; what they empty stays empty', () => {
  expect([alert.name, alert.email]).toEqual(['', ''])
  signIn({ nomeRazaoSocial: 'Ana Souza', email: 'ana@torvale.com' })
  expect([alert.name, alert.email]).toEqual(['Ana Souza', 'ana@torvale.com'])
  alert.setFields({ name: '' })
  expect([alert.name, alert.email]).toEqual(['', 'ana@torvale.com'])
})

test('the alert keeps what was typed until the store has taken it', async () => {
  alert.setFields({ name: ' Ana ', email: 'ana@torvale.com' })
  sandbox.drop('/aviseme')
  await alert.saveAlert()
  expect([alert.name, alert.isSaving, notices]).toEqual([' Ana ', false, ['✗ Falha ao enviar. Tente novamente']])
  sandbox.heal()
  await alert.saveAlert()
  expect([alert.name, alert.email]).toEqual(['', ''])
  expect(notices[1]).toMatch(/^✓ Assim que o produto estiver/)
})
