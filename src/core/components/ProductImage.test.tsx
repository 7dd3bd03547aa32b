import { render, screen } from '@testing-library/preact'
import { expect, test } from 'vitest'
import { ProductImage } from './ProductImage'

test('`loading` is set before `src`, because Safari would otherwise load lazy pictures at once', () => {
  render(<ProductImage src="/serra.webp" alt="Serra" />)
  const attributes = screen.getByRole('img').getAttributeNames()
  expect(attributes).toContain('loading')
  expect(attributes.indexOf('loading')).toBeLessThan(attributes.indexOf('src'))
})
