/*
 * Opens one inbox message per case and checks whether its picture appears. The picture's address
 * goes in as http and must come out as https.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { afterEach, expect, test, vi } from 'vitest'
import { NotificationsModel } from '#/user/models/NotificationsModel'
import { NotificationsItem } from './NotificationsItem'

afterEach(cleanup)

const title = 'Avalie o pedido 55, clique aqui'

// The title names order 55 in each case, so only an order or address in the message itself may
// hide the picture.
test.each([
  ['Clique aqui e conte o que achou', true],
  ['Conte o que achou', true],
  ['O pedido 55 chegou: clique aqui', false],
  ['Clique aqui: https://loja.example/55', false],
])('the open message %j shows its picture: %s', (message, hasPicture) => {
  const notification = NotificationsModel.fromJson({ _id: '1', title, message, imgProduct: 'http://fotos.example/a.jpg' })
  const { container } = render(<NotificationsItem notification={notification} controller={{ markAsRead: vi.fn() } as never} />)
  fireEvent.click(screen.getByRole('button', { name: 'Ver mais' }))
  expect(container.querySelector('img')?.getAttribute('src')).toBe(hasPicture ? 'https://fotos.example/a.jpg' : undefined)
})
