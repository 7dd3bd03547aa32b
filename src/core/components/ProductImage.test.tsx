import { render, screen } from '@testing-library/preact'
import { expect, test } from 'vitest'
import { ProductImage } from './ProductImage'

test('the browser knows that a picture may wait before it hears of its address', () => {
  render(<ProductImage src="/serra.webp" alt="Serra" />)
  const names = screen.getByRole('img').getAttributeNames()
  expect(names).toContain('loading')
  expect(names.indexOf('loading')).toBeLessThan(names.indexOf('src'))
})
