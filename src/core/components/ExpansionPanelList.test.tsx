/*
 * Checks that panels open and close independently, with a parent that stores one boolean per
 * panel.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { useState } from 'react'
import { afterEach, expect, test } from 'vitest'
import { ExpansionPanelList } from './ExpansionPanelList'

afterEach(cleanup)

function Filters() {
  // 'Voltagem' starts open, and the tap on 'Marca' must not close it.
  const [open, setOpen] = useState([false, true])
  return (
    <ExpansionPanelList
      panels={['Marca', 'Voltagem'].map((header, index) => ({ header, body: `${header}s`, isOpen: open[index]! }))}
      onExpansion={(index, wasOpen) => setOpen(open.with(index, !wasOpen))}
    />
  )
}

test('several panels can be open, and the content of closed ones is inert', () => {
  render(<Filters />)
  // A body that isn't in the document gives undefined rather than null here, so it doesn't count
  // as reachable either.
  const reachable = () => ['Marcas', 'Voltagems'].filter(body => screen.queryByText(body)?.closest('[inert]') === null)
  expect(reachable()).toEqual(['Voltagems'])
  fireEvent.click(screen.getByRole('button', { name: 'Marca' }))
  expect(reachable()).toEqual(['Marcas', 'Voltagems'])
  fireEvent.click(screen.getByRole('button', { name: 'Voltagem' }))
  expect(reachable()).toEqual(['Marcas'])
})
