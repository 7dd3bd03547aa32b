import { expect, test } from 'vitest'
import { NotificationsModel } from '#/user/models/NotificationsModel'
import { formatMessageDate, splitMessage } from './messageFormat'

const order = (text: string, orderCode: string) => ({ text, isHighlighted: true, order: orderCode })

test.each([
  ['', 'O seu pedido 12345 saiu *hoje*', [order('12345', '12345')]],
  ['', 'Pedido 12345', []],
  ['', 'Do pedido 77 em https://loja.example/77', [order('https://loja.example/77', '77')]],
  [
    '',
    'Veja https://loja.example/x.',
    [{ text: 'https://loja.example/x.', isHighlighted: true, address: 'https://loja.example/x' }],
  ],
  ['Avalie o pedido 55, CLIQUE AQUI', 'Clique aqui e conte', [order('Clique aqui', '55')]],
  ['Avalie o pedido 55, clique aqui', 'Conte o que achou', []],
  ['Avalie o pedido 55', 'Clique aqui e conte', []],
])('%j, %j: what can be tapped, and no letter is lost', (title, message, highlighted) => {
  const parts = splitMessage(NotificationsModel.fromJson({ _id: '1', title, message }))
  expect(parts.filter(({ isHighlighted }) => isHighlighted)).toEqual(highlighted)
  expect(parts.map(({ text }) => text).join('')).toBe(message)
})

test.each([
  ['2026-05-10T09:05:00', '2026-05-10T18:00:00', 'Hoje às 09:05'],
  ['2026-05-09T02:10:00', '2026-05-10T08:00:00', 'Ontem às 02:10'],
  ['2026-05-09T23:00:00', '2026-05-10T08:00:00', '9 de mai. às 23:00'],
  ['2026-04-10T08:00:00', '2026-05-10T08:00:00', '10 de abr. às 08:00'],
  ['2025-12-31T08:00:00', '2026-01-01T09:00:00', '31 de dez. de 2025 às 08:00'],
  ['ontem', '2026-05-10T08:00:00', ''],
])('%s, seen at %s, reads %j', (createdAt, now, text) => {
  expect(formatMessageDate(createdAt, new Date(`${now}-03:00`))).toBe(text)
})
