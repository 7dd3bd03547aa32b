import { act, cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { afterEach, expect, test } from 'vitest'
import { useController } from '#/core/ChangeNotifier'
import { PlaceFieldsController } from '#/user/controllers/address/PlaceFieldsController'
import { sandbox } from '#sandbox/index'
import { ZipCodeField } from './ZipCodeField'

afterEach(cleanup)

const Field = () => <ZipCodeField controller={useController(() => new PlaceFieldsController())} label="CEP" />

test.each([
  ['what it brings', '01310100', 'Avenida Paulista, Bela Vista, São Paulo/SP'],
  ['only what is not left to the customer', '01310200', 'São Paulo/SP'],
  ['nothing where it is to be mended', '99999999', ''],
])('a postal code closes the keyboard, and is answered with %s', async (_, zipCode, said) => {
  render(<Field />)
  const [field, answer] = [screen.getByLabelText('CEP'), screen.getByRole('status')]
  const release = sandbox.hold(zipCode)
  field.focus()
  fireEvent.input(field, { target: { value: zipCode } })
  expect(document.activeElement).toBe(answer)
  await act(release)
  expect(answer.textContent).toBe(said)
  expect(document.activeElement).toBe(said ? answer : field)
})
