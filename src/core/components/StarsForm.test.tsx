import { cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { useState } from 'react'
import { afterEach, expect, test } from 'vitest'
import { StarsForm } from './StarsForm'

afterEach(cleanup)

const Form = () => {
  const [stars, setStars] = useState(0)
  return <StarsForm label="Nota" stars={stars} onChange={setStars} />
}

const lit = () => document.querySelectorAll('[data-lit="true"]').length

test('the third star lights three', () => {
  render(<Form />)
  expect(lit()).toBe(0)
  fireEvent.click(screen.getByRole('radio', { name: '3 estrelas' }))
  expect(lit()).toBe(3)
  expect(screen.getByRole('radio', { checked: true })).toBe(screen.getByLabelText('3 estrelas'))
})
