/*
 * Checks that links are kept in the messages of others but not in the customer's own.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { afterEach, expect, test, vi } from 'vitest'
import { parseTicketMessage } from '#/user/models/tickets/tickets'
import { TicketHistory } from './TicketHistory'

// The mock prints the flag as text, so the test sees what `TicketHistory` passes on.
vi.mock('#/core/components/SafeHtml', () => ({
  SafeHtml: ({ html, keepsLinks }: { html: string; keepsLinks?: boolean }) => `${html}: ${keepsLinks ? 'links' : 'no links'}`,
}))

afterEach(cleanup)

test.each([
  ['2', 'links'],
  ['3', 'no links'],
  ['6', 'links'],
])('a message of the type %s, where 3 is the customer’s own, is shown with %s', (contactType, links) => {
  const message = parseTicketMessage({ id: 7, contactType, text: 'Clique aqui' })
  const { container } = render(<TicketHistory messages={[message]} customerName="Ana" />)
  // Messages start closed, so this one must be opened first.
  fireEvent.click(screen.getByRole('button'))
  expect(container.textContent).toContain(`Clique aqui: ${links}`)
})
