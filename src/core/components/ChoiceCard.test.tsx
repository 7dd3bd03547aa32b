/*
 * Checks that `head` alone names the radio button. The name must match as a whole, so the query
 * would fail if the tools were included.
 */
import { render, screen } from '@testing-library/preact'
import { expect, test } from 'vitest'
import { ChoiceCard } from './ChoiceCard'

test('a long card has only its first lines as its name', () => {
  render(
    <ChoiceCard name="delivery" isChosen onChoose={() => undefined} head={<b>Entrega Única R$ 13,31</b>}>
      Martelo, Serrote, Trena
    </ChoiceCard>,
  )
  expect(screen.getByRole('radio', { name: 'Entrega Única R$ 13,31' })).toHaveProperty('checked', true)
  screen.getByText('Martelo, Serrote, Trena')
})
