/*
 * Tests the form for a stock alert: which input it refuses, how the account fills it, and what
 * stays in it after sending. Each test starts with a new form for a sold-out product, after the
 * app has been reset.
 */
import { beforeEach, expect, test } from 'vitest'
import { sandbox } from '#sandbox/index'
import { resetAppAndCollectNotices, signIn } from './fixtures'
import { StockAlertController } from './StockAlertController'

const soldOut = 1003

let notices: string[]
let alert: StockAlertController

beforeEach(() => {
  notices = resetAppAndCollectNotices()
  alert = new StockAlertController(soldOut)
})

// Texts are trimmed before the check, so spaces alone count as an empty field.
test.each([
  ['  ', '', 'Preencha os campos!'],
  ['', 'ana@torvale.com', 'Preencha o nome!'],
  ['Ana', '  ', 'Preencha o e-mail!'],
  ['Ana', 'ana@torvale', 'Informe um e-mail válido!'],
])('an alert with the name "%s" and the e-mail "%s" isn’t sent: %s', async (name, email, errorMessage) => {
  alert.setFields({ name, email })
  await alert.saveAlert()
  expect(alert).toMatchObject({ errorMessage, isSaving: false })
})

test('the form contains the name and the e-mail of the account; a field that the customer empties stays empty', () => {
  expect([alert.name, alert.email]).toEqual(['', ''])
  signIn({ nomeRazaoSocial: 'Ana Souza', email: 'ana@torvale.com' })
  expect([alert.name, alert.email]).toEqual(['Ana Souza', 'ana@torvale.com'])
  // An empty string isn't undefined, so the account's name doesn't come back.
  alert.setFields({ name: '' })
  expect([alert.name, alert.email]).toEqual(['', 'ana@torvale.com'])
})

test('the form keeps its texts if sending fails, and is emptied when it succeeds', async () => {
  alert.setFields({ name: ' Ana ', email: 'ana@torvale.com' })
  sandbox.drop('/aviseme')
  await alert.saveAlert()
  // The spaces around the name remain, since only the sent copy is trimmed.
  expect([alert.name, alert.isSaving, notices]).toEqual([' Ana ', false, ['✗ Falha ao enviar. Tente novamente']])
  sandbox.heal()
  await alert.saveAlert()
  expect([alert.name, alert.email]).toEqual(['', ''])
  expect(notices[1]).toMatch(/^✓ Assim que o produto estiver/)
})
