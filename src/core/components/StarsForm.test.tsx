/*
 * Taps a star in the rendered form and checks that the number goes up through `onChange` and comes
 * back down as lit stars and one checked radio button.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { useState } from 'react'
import { afterEach, expect, test } from 'vitest'
import { StarsForm } from './StarsForm'

afterEach(cleanup)

/**
 * `StarsForm` keeps no number itself, so without this state a tap would light nothing.
 */
const Form = () => {
  const [stars, setStars] = useState(0)
  return <StarsForm label="Nota" stars={stars} onChange={setStars} />
}

const countLitStars = () => document.querySelectorAll('[data-lit="true"]').length

test('a tap on the third star lights three stars', () => {
  render(<Form />)
  expect(countLitStars()).toBe(0)
  fireEvent.click(screen.getByRole('radio', { name: '3 estrelas' }))
  expect(countLitStars()).toBe(3)
  expect(screen.getByRole('radio', { checked: true })).toBe(screen.getByLabelText('3 estrelas'))
})
