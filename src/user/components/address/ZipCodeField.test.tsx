/*
 * Types postal codes into a real field and follows the focus and the spoken text from the start of
 * the search to its end.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { afterEach, expect, test } from 'vitest'
import { useController } from '#/core/ChangeNotifier'
import { PlaceFieldsController } from '#/user/controllers/address/PlaceFieldsController'
import { sandbox } from '#sandbox/index'
import { ZipCodeField } from './ZipCodeField'

afterEach(cleanup)

const Field = () => <ZipCodeField controller={useController(() => new PlaceFieldsController())} label="CEP" />

// For 01310200 the street stays editable, so it is left out of the spoken text and only the city
// remains.
test.each([
  ['the whole address', '01310100', 'Avenida Paulista, Bela Vista, São Paulo/SP'],
  ['only the city if the customer has to type the street', '01310200', 'São Paulo/SP'],
  ['nothing if the code is wrong, and the field gets the focus again', '99999999', ''],
])('a postal code closes the keyboard, then a screen reader reads out %s', async (_, zipCode, spokenText) => {
  render(<Field />)
  const [field, status] = [screen.getByLabelText('CEP'), screen.getByRole('status')]
  // Holds the answer back before typing, so that the state during the search can be checked.
  const release = sandbox.hold(zipCode)
  // The field gives the focus away only if it has it, and an input event alone doesn't focus it.
  field.focus()
  fireEvent.input(field, { target: { value: zipCode } })
  expect(document.activeElement).toBe(status)
  await act(release)
  expect(status.textContent).toBe(spokenText)
  expect(document.activeElement).toBe(spokenText ? status : field)
})
