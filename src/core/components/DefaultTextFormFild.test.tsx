/*
 * Drives the text field through DOM events and checks what the page receives, what the field
 * displays and where the focus lands. The `Form` below keeps the texts in its own state, so typed
 * text passes through the mask to `onChange` and comes back as `value`. The tests for autofill and
 * the Enter key use a fixed `value` instead, because they look at the `onChange` call or at the
 * handling of the key.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { useState } from 'react'
import { afterEach, describe, expect, test, vi } from 'vitest'
import { getFieldMask, masks } from '#/core/utils/masks'
import { CheckRow } from './CheckRow'
import { DefaultTextFormFild } from './DefaultTextFormFild'
import { DropdownButtonFormField } from './DropdownButtonFormField'

// Each `render` adds to the same document, so without this a later `getByLabelText('CPF')` would
// find several fields and throw.
afterEach(cleanup)

function Form({ onSend }: { onSend: (name: string, cpf: string) => void }) {
  const [name, setName] = useState('')
  const [cpf, setCpf] = useState('')
  return (
    <form
      onSubmit={event => {
        event.preventDefault()
        onSend(name, cpf)
      }}
    >
      <DefaultTextFormFild label="Nome" value={name} onChange={setName} validator={text => (text ? null : 'Preencha o nome')} />
      <DefaultTextFormFild
        label="CPF"
        value={cpf}
        onChange={setCpf}
        mask={getFieldMask(masks.cpf)}
        validator={text => (text.length === 14 ? null : 'CPF inválido.')}
      />
      <CheckRow requirement="Aceite os termos">Li os termos</CheckRow>
      <button type="submit">Salvar</button>
    </form>
  )
}

test('a form with invalid fields is not sent: it shows all errors and focuses the first invalid field', () => {
  const send = vi.fn()
  render(<Form onSend={send} />)
  const name = screen.getByLabelText<HTMLInputElement>('Nome')
  const cpf = screen.getByLabelText<HTMLInputElement>('CPF')
  expect(screen.queryAllByRole('alert')).toHaveLength(0)

  // A click makes the browser check the fields before it sends the form. A submit event fired
  // directly would skip that check and reach `onSend` despite the invalid fields.
  fireEvent.click(screen.getByText('Salvar'))
  expect(send).not.toHaveBeenCalled()
  expect(screen.getAllByRole('alert').map(message => message.textContent)).toEqual([
    'Preencha o nome',
    'CPF inválido.',
    'Aceite os termos',
  ])
  expect(document.activeElement).toBe(name)
  expect(document.getElementById(name.getAttribute('aria-describedby')!)?.textContent).toBe('Preencha o nome')

  fireEvent.input(name, { target: { value: 'Ana' } })
  // The mask adds two dots and a dash to these 11 digits, which gives the 14 characters that the
  // validator demands.
  fireEvent.input(cpf, { target: { value: '52998224725' } })
  expect(cpf.value).toBe('529.982.247-25')
  // Both texts are valid by now, so the unticked box alone holds the form back.
  fireEvent.click(screen.getByText('Salvar'))
  const terms = screen.getByLabelText('Li os termos')
  expect(document.activeElement).toBe(terms)
  expect(send).not.toHaveBeenCalled()
  fireEvent.click(terms)
  fireEvent.click(screen.getByText('Salvar'))
  expect(send).toHaveBeenCalledTimes(1)
})

test('the error appears with the first character, and disappears when the text is valid', () => {
  render(<Form onSend={vi.fn()} />)
  const cpf = screen.getByLabelText('CPF')
  // The masked text has 1 character instead of 14. The input event also marks the field as used,
  // and until then its message is held back.
  fireEvent.input(cpf, { target: { value: '5' } })
  expect(screen.getByRole('alert').textContent).toBe('CPF inválido.')
  fireEvent.input(cpf, { target: { value: '52998224725' } })
  expect(screen.queryByRole('alert')).toBeNull()
})

test('text that the browser fills in is masked before the page gets it', () => {
  const change = vi.fn()
  render(<DefaultTextFormFild label="CEP" value="" onChange={change} mask={getFieldMask(masks.zipCode)} />)
  fireEvent.input(screen.getByLabelText('CEP'), { target: { value: '01310100' } })
  // The mock doesn't update `value`, so the masked text can be seen in the call itself.
  expect(change.mock.calls[0]).toEqual(['01310-100'])
})

test('the mask waits until the keyboard has composed the word', () => {
  render(<Form onSend={vi.fn()} />)
  const cpf = screen.getByLabelText<HTMLInputElement>('CPF')
  // While `isComposing` is true, the raw text is passed on and displayed. The mask would already
  // have made '529.9' of it.
  fireEvent.input(cpf, { target: { value: '5299' }, inputType: 'insertCompositionText', isComposing: true })
  expect(cpf.value).toBe('5299')
  fireEvent.compositionEnd(cpf)
  expect(cpf.value).toBe('529.9')
})

describe('the Enter key of the keyboard', () => {
  const next = 'next'
  // `disabled` holds the labels of the disabled fields in one string, and `from` is the label of
  // the field where Enter is pressed.
  type Options = { isComposing?: boolean; disabled?: string; from?: string }
  // The last two columns are the label of the field that has the focus afterwards, or undefined if
  // the focus has left the fields, and how often the form is sent. The checkbox is passed over in
  // the first row, because the search for the next field accepts text fields and lists.
  test.each<[string, 'next' | 'done', Options, string | undefined, number]>([
    ['"next" moves the focus to the next text field', next, {}, 'Complemento', 0],
    ['"next" also does so while a word is composed', next, { isComposing: true }, 'Complemento', 0],
    ['"next" skips a disabled text field', next, { disabled: 'Complemento' }, 'Parcelas', 0],
    [
      '"next" closes the keyboard before a list whose options are still loading',
      next,
      { disabled: 'Complemento Parcelas' },
      undefined,
      0,
    ],
    ['"next" sends the form after the last field', next, { from: 'Senha' }, 'Senha', 1],
    ['any other key sends the form', 'done', {}, 'Número', 1],
  ])('%s', async (_, enterKeyHint, { isComposing = false, disabled = '', from = 'Número' }, focused, times) => {
    const send = vi.fn()
    const fieldProps = { value: '', onChange: () => undefined, enterKeyHint }
    render(
      <form onSubmit={send}>
        <DefaultTextFormFild {...fieldProps} label="Número" />
        <CheckRow>Sem número</CheckRow>
        <DefaultTextFormFild {...fieldProps} label="Complemento" disabled={disabled.includes('Complemento')} />
        <DropdownButtonFormField label="Parcelas" items={[]} onChange={vi.fn()} disabled={disabled.includes('Parcelas')} />
        <DefaultTextFormFild {...fieldProps} label="Senha" isPassword />
      </form>,
    )
    const field = screen.getByLabelText<HTMLInputElement>(from)
    // `focus()` is needed because a fired key event doesn't move the focus, and some rows expect
    // it to stay here or to be given up.
    field.focus()
    // browsers send the form on Enter unless `keydown` was cancelled
    if (fireEvent.keyDown(field, { key: 'Enter', isComposing })) fireEvent.submit(field.form!)
    expect(document.activeElement).toBe(focused ? screen.getByLabelText(focused) : document.body)
    expect(send).toHaveBeenCalledTimes(times)
  })
})
