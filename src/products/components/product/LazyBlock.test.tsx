/*
 * Checks that a block already on the page gives way to another one when only its name changes, as
 * happens when the stock state changes under an open page.
 */
import { cleanup, render, screen } from '@testing-library/preact'
import { afterEach, expect, test, vi } from 'vitest'
import { loadProductPage, resetAppAndCollectNotices } from '#/products/controllers/product/fixtures'
import { LazyBlock } from './LazyBlock'
// Import these in advance: on a busy machine, loading them would take longer than a test waits.
import './more/OutOfLineBlock'
import './more/OutOfStockBlock'

const discontinued = 1004

vi.stubGlobal('cancelIdleCallback', clearTimeout)
afterEach(cleanup)

test('a sold-out product that is discontinued while its page is open gets the block for discontinued products', async () => {
  resetAppAndCollectNotices()
  const controller = await loadProductPage(discontinued)
  const { rerender } = render(<LazyBlock name="OutOfStockBlock" controller={controller} />)
  // The first block must have finished loading before the name changes. Otherwise the test would
  // only show that a pending load was replaced.
  await screen.findByText('Avisa-me quando chegar')
  rerender(<LazyBlock name="OutOfLineBlock" controller={controller} />)
  await screen.findByText('Temos outro produto você pode gostar!')
  expect(screen.queryByText('Avisa-me quando chegar')).toBeNull()
})
