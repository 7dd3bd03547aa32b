/*
 * Tests the financing form from opening to closing, through the real page stack and a simulated
 * service. Before each test, the form is opened on top of another page, so a test can tell by the
 * top of the stack whether the form was left. The tests then cover the three outcomes: sent,
 * unclear and failed.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { loadProductPage, resetAppAndCollectNotices, signIn } from '#/products/controllers/product/fixtures'
import * as ProductRepository from '#/products/repository/ProductRepository'
import { PageStack } from '#/routes/PageStack'
import { goBack, preloadPage, push, replaceAll, stack } from '#/routes/stack'
import { sandbox } from '#sandbox/index'

const generator = 1018

// The order matters: the customer is signed in before the form opens, so that its fields start
// filled, and the page's code is preloaded so that the form is there right after render.
beforeEach(async () => {
  resetAppAndCollectNotices()
  signIn({ nome: 'Ana Souza', email: 'ana@torvale.com', ddd: '11', telefone: '987654321' })
  // The page underneath, which becomes the top of the stack once the form is closed.
  void replaceAll('PplPage')
  await preloadPage('BndesPage')
  void push('BndesPage', { product: (await loadProductPage(generator)).product! })
  render(<PageStack />)
})
afterEach(cleanup)

const phone = () => screen.getByLabelText<HTMLInputElement>('Telefone')

test('a double tap sends one request, and only the button leaves the result', async () => {
  // The spy only watches; the request still goes through to the simulated service.
  const send = vi.spyOn(ProductRepository, 'sendBndes')
  fireEvent.click(screen.getByText('Enviar'))
  // Nothing is awaited between the two clicks, so the second one comes while the first request is
  // under way.
  fireEvent.click(screen.getByText('Enviar'))
  await screen.findByText(/^Olá! Recebemos/)
  expect(send.mock.calls.map(([applicant]) => applicant)).toEqual([
    { nome: 'Ana Souza', email: 'ana@torvale.com', telefone: '(11) 987654321' },
  ])
  // Going back must have no effect while the result is shown.
  goBack()
  expect(stack.top?.name).toBe('BndesPage')
  fireEvent.click(screen.getByText('Fechar'))
  expect(stack.top?.name).toBe('PplPage')
})

test('the service may also confirm the request without a text', async () => {
  sandbox.answer('/financiamento', 204)
  fireEvent.click(screen.getByText('Enviar'))
  await screen.findByText(/^Olá! Recebemos/)
})

test('after a lost answer the form does not come back, because a second request would make the store call twice', async () => {
  sandbox.lose('/financiamento')
  fireEvent.click(screen.getByText('Enviar'))
  await screen.findByText(/^Ainda não sabemos se seus dados chegaram/)
  fireEvent.click(screen.getByText('Fechar'))
  expect(stack.top?.name).toBe('PplPage')
})

test.each([
  ['a missing connection', () => sandbox.drop('')],
  ['a refusal', () => sandbox.answer('/financiamento', 201, { results: { response: false } })],
  ['an answer that is not JSON', () => sandbox.answer('/financiamento', 201, '<html>')],
])('%s is a failure, after which the form still contains what was typed', async (_, fail) => {
  // The fault is set up before the form is sent, so it hits this very request.
  fail()
  fireEvent.input(phone(), { target: { value: '21912345678' } })
  fireEvent.click(screen.getByText('Enviar'))
  await screen.findByText(/^Ops! Seu formulário não foi enviado/)
  fireEvent.click(screen.getByText('Fechar'))
  // The mask has formatted the typed digits, and they survived the switch to the result and back.
  expect(phone().value).toBe('(21) 912345678')
  // With the result gone, going back works again.
  goBack()
  expect(stack.top?.name).toBe('PplPage')
})
