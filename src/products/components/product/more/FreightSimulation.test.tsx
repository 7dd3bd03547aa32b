/*
 * Tests the freight form as a customer uses it: type a postal code, tap the search button, read
 * the answer. `Page` connects the form to a real controller, `simulate` performs one complete
 * calculation, and the sandbox supplies the answers. The tests share the global `scope` and
 * `Data`, which is why the app is reset before each one.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { afterEach, beforeEach, describe, expect, test } from 'vitest'
import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { useNotifier } from '#/core/ChangeNotifier'
import { getShopTimestamp } from '#/core/functions/dates'
import { setQuantityAndLoadPrice } from '#/products/controllers/product/changeQuantity'
import { loadProductPage, resetAppAndCollectNotices, signIn } from '#/products/controllers/product/fixtures'
import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'
import { sandbox } from '#sandbox/index'
import { FreightSimulation } from './FreightSimulation'

const hammer = 1015

// `void` drops the return value, because Vitest would run a returned function as a clean-up after
// the test.
beforeEach(() => void resetAppAndCollectNotices())
// `screen` searches the whole document, so a page left over from an earlier test would be found as
// well.
afterEach(cleanup)

/**
 * `FreightSimulation` reads the controller's fields but doesn't listen to it. `useNotifier` draws
 * it again when they change.
 */
const Page = ({ controller }: { controller: ProductDetailController }) => (
  <FreightSimulation controller={useNotifier(controller)} />
)

async function simulate(zipCode: string) {
  fireEvent.input(screen.getByLabelText('CEP'), { target: { value: zipCode } })
  fireEvent.click(screen.getByRole('button', { name: 'Calcular frete' }))
  // Waits until the button is no longer busy. Otherwise the tests would read the page before the
  // answer has arrived.
  await screen.findByRole('button', { name: 'Calcular frete', busy: false })
}

test('an unknown postal code shows a failure until the customer types again; the answer gets the focus to be read out', async () => {
  render(<Page controller={await loadProductPage(hammer)} />)
  const answer = screen.getByRole('status')
  await simulate('01310999')
  expect(answer.textContent).toBe('Não foi possível calcular o frete para este CEP')
  // Typing sets `isSubmitted` to false, which removes the failure even before the new code is
  // complete.
  fireEvent.input(screen.getByLabelText('CEP'), { target: { value: '01310' } })
  expect(answer.textContent).toBe('')
  // Five digits are incomplete, so the error appears at the field as an alert and not in the
  // answer area.
  await simulate('01310')
  expect(screen.getByRole('alert').textContent).toBe('Digite os 8 números do CEP')
  await simulate('01310100')
  expect(answer.textContent).toContain('Avenida Paulista - São Paulo/SP')
  expect(document.activeElement).toBe(answer)
  expect(screen.queryByRole('alert')).toBeNull()
})

/**
 * The latest delivery date is the shop's current time, so that the page can say "Chegará ainda
 * hoje".
 */
const express = { calculatedShippingValue: 19.9, cutoffTime: '14:00', maxDeliveryDate: getShopTimestamp() }

// Each row has a title, the fields for the sandbox's answer, and the texts that the page must then
// contain.
test.each([
  ['one working day, free', { time: 1 }, ['Frete Grátis', 'Receba em até 1 dia útil.']],
  ['several working days, paid', { time: 3, freight: '15.9' }, ['R$ 15,90', 'Receba em até 3 dias úteis.']],
  [
    'a pickup store without a date',
    { establishmentsPickup: [{ name: 'Paulista', time: 1 }] },
    ['Retire grátis a partir de 1 dia útil'],
  ],
  [
    'a pickup store that has the product ready',
    { establishmentsPickup: [{ name: 'Paulista', time: 0 }] },
    ['Retire grátis a partir de 0 dias úteis'],
  ],
  ['express delivery', { zunousDeliveryOption: express }, ['R$ 19,90', 'Chegará ainda hoje']],
  ['an exception from free delivery', { exceptionFreeShipping: true }, ['Produto com frete em exceção entenda o motivo']],
])('the simulation shows %s', async (_, answer, texts) => {
  sandbox.answer('freight.sandbox', 200, answer)
  render(<Page controller={await loadProductPage(hammer)} />)
  await simulate('01310100')
  // Collects the texts that are missing, so a failed test names them. `textContent` joins
  // neighbouring elements, so a text is found even if part of it is in a `<b>`.
  expect(texts.filter(text => !document.body.textContent?.includes(text))).toEqual([])
})

test.each([
  ['a person', { tipoPessoa: 'F' }, '', '01310-100'],
  ['a company', { tipoPessoa: 'J' }, '', '13015-904'],
  ['the last simulation', {}, '80020310', '80020-310'],
])(
  'the field gets the postal code of %s as soon as it is known, but keeps what the customer types',
  async (_, json, simulatedZipCode, shown) => {
    render(<Page controller={await loadProductPage(hammer)} />)
    const field = screen.getByLabelText<HTMLInputElement>('CEP')
    expect(field.value).toBe('')
    const user = signIn(json)
    // Every row gets both a private and a company address, so `tipoPessoa` has to decide between
    // them. In the last row, the simulated postal code wins over both.
    user.addresses = [{ isMain: true, zipCode: '01310100' }] as typeof user.addresses
    user.companies = [{ isMain: true, address: { zipCode: '13015904' } }] as typeof user.companies
    scope.userController.zipCodeShippingSimulator = simulatedZipCode
    // The values above were assigned directly, so the listeners have to be told before the form
    // draws them.
    act(() => scope.userController.notifyListeners())
    expect(field.value).toBe(shown)
    fireEvent.input(field, { target: { value: '2' } })
    // A second notice must not bring the suggestion back: once the customer has typed,
    // `typedZipCode` takes precedence.
    act(() => scope.userController.notifyListeners())
    expect(field.value).toBe('2')
  },
)

describe('after a change of the quantity, "Atualizar"', () => {
  const paulista = 'Avenida Paulista - São Paulo/SP'
  const manaus = 'Avenida Eduardo Ribeiro - Manaus/AM'
  const noFreight = 'Não foi possível calcular o frete para este CEP'

  // The columns after the title are the text typed before the refresh, the field's content after
  // it, and a part of the answer. "6901" is too short, so `refreshFreight` takes 01310100 from the
  // last request.
  test.each([
    ['uses the same postal code', '01310100', '01310-100', paulista],
    ['uses a postal code that was typed meanwhile', '69010060', '69010-060', manaus],
    ['tells if there is no freight for the postal code that was typed meanwhile', '01310999', '01310-999', noFreight],
    ['goes back to the last postal code if the new one is unfinished', '6901', '01310-100', paulista],
  ])('%s', async (_, typed, field, answer) => {
    const controller = await loadProductPage(hammer)
    render(<Page controller={controller} />)
    await simulate('01310100')
    // The shown freight is still for one unit, which makes the refresh button appear.
    await act(() => setQuantityAndLoadPrice(controller, 2))
    fireEvent.input(screen.getByLabelText('CEP'), { target: { value: typed } })
    fireEvent.click(screen.getByRole('button', { name: 'Calculado para 1 unidade. Atualizar' }))
    await screen.findByRole('button', { name: 'Calcular frete', busy: false })
    expect(screen.getByLabelText<HTMLInputElement>('CEP').value).toBe(field)
    expect(screen.getByRole('status').textContent).toContain(answer)
    // The button disappears in every row: either the new freight is for two units, or there is no
    // freight to show.
    expect(screen.queryByText(/Calculado para/)).toBeNull()
  })
})

// `submitZipCode` copies the suggested code into `typedZipCode`, so the field no longer depends on
// the suggestion.
test('a suggested postal code without delivery stays in the field, above the text about it', async () => {
  scope.userController.zipCodeShippingSimulator = '01310999'
  render(<Page controller={await loadProductPage(hammer)} />)
  fireEvent.click(screen.getByRole('button', { name: 'Calcular frete' }))
  await screen.findByText('Não foi possível calcular o frete para este CEP')
  expect(screen.getByLabelText<HTMLInputElement>('CEP').value).toBe('01310-999')
  expect(scope.userController.zipCodeShippingSimulator).toBe('')
})

test('a simulation on another page changes neither the postal code nor the freight on this one', async () => {
  scope.userController.zipCodeShippingSimulator = '01310100'
  render(<Page controller={await loadProductPage(hammer)} />)
  fireEvent.click(screen.getByRole('button', { name: 'Calcular frete' }))
  await screen.findByText('Avenida Paulista - São Paulo/SP')
  // Stands for a simulation on another page, which changes the shared postal code. This page has
  // already submitted its own code and keeps it.
  act(() => scope.userController.setZipCodeShippingSimulator('69010060'))
  expect(screen.getByLabelText<HTMLInputElement>('CEP').value).toBe('01310-100')
})

test('express delivery is hidden while the store has switched it off', async () => {
  Data.genericConfig.habilitaEntregaZuno = false
  render(<Page controller={await loadProductPage(hammer)} />)
  await simulate('01310100')
  // Proves that the answer has been drawn, as `getByText` throws if the address is missing. Only
  // then does the absence of the express rules mean something.
  screen.getByText('Avenida Paulista - São Paulo/SP')
  expect(screen.queryByText('Confira as regras')).toBeNull()
})
