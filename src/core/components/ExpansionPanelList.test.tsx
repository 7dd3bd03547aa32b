import { cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { useState } from 'react'
import { afterEach, expect, test } from 'vitest'
import { ExpansionPanelList } from './ExpansionPanelList'

afterEach(cleanup)

function Filters() {
  const [open, setOpen] = useState([false, true])
  return (
    <ExpansionPanelList
      panels={['Marca', 'Voltagem'].map((header, position) => ({ header, body: `${header}s`, isOpen: open[position]! }))}
      onExpansion={(position, wasOpen) => setOpen(open.with(position, !wasOpen))}
    />
  )
}

test('several panels may be open, and what is closed can not be reached', () => {
  render(<Filters />)
  const reachable = () => ['Marcas', 'Voltagems'].filter(body => screen.queryByText(body)?.closest('[inert]') === null)
  expect(reachable()).toEqual(['Voltagems'])
  fireEvent.click(screen.getByRole('button', { name: 'Marca' }))
  expect(reachable()).toEqual(['Marcas', 'Voltagems'])
  fireEvent.click(screen.getByRole('button', { name: 'Voltagem' }))
  expect(reachable()).toEqual(['Marcas'])
})
