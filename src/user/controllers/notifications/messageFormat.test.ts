/*
 * Checks which parts of a message become links, and how its time reads in Portuguese. The tables
 * hold the input first and the expected result last.
 */
import { expect, test } from 'vitest'
import { NotificationsModel } from '#/user/models/NotificationsModel'
import { formatMessageDateAndTime, splitMessageAtLink } from './messageFormat'

const createOrderLink = (text: string, order: string) => ({ text, isHighlighted: true, order })

// "Pedido 12345" has no link because the search for an order is case-sensitive. An address is
// preferred to an order number as the text of the link, but opens the order if there is one.
test.each([
  ['', 'O seu pedido 12345 saiu *hoje*', [createOrderLink('12345', '12345')]],
  ['', 'Pedido 12345', []],
  ['', 'Do pedido 77 em https://loja.example/77', [createOrderLink('https://loja.example/77', '77')]],
  [
    '',
    'Veja https://loja.example/x.',
    [{ text: 'https://loja.example/x.', isHighlighted: true, address: 'https://loja.example/x' }],
  ],
  ['Avalie o pedido 55, CLIQUE AQUI', 'Clique aqui e conte', [createOrderLink('Clique aqui', '55')]],
  [
    'Avalie o pedido 55, clique aqui',
    'Conte: clique aqui. CLIQUE AQUI',
    [createOrderLink('clique aqui', '55'), createOrderLink('CLIQUE AQUI', '55')],
  ],
  ['Avalie o pedido 55, clique aqui', 'Conte o que achou', []],
  ['Avalie o pedido 55', 'Clique aqui e conte', []],
])('the links in the message %j, %j, and no text is lost', (title, message, links) => {
  const parts = splitMessageAtLink(NotificationsModel.fromJson({ _id: '1', title, message }))
  expect(parts.filter(({ isHighlighted }) => isHighlighted)).toEqual(links)
  expect(parts.map(({ text }) => text).join('')).toBe(message)
})

// The third row is a minute ahead of its "now": the day is taken from "now", the time from the
// message. In the fourth, 29 hours 50 minutes make one full day, and 9 + 1 is 10, so "Ontem"; in
// the fifth, only 9 hours have passed.
test.each([
  ['2026-05-10T09:05:00', '2026-05-10T18:00:00', 'Hoje às 09:05'],
  ['2026-05-10T09:05:30', '2026-05-10T09:05:00', 'Hoje às 09:05'],
  ['2026-05-11T00:00:30', '2026-05-10T23:59:30', 'Hoje às 00:00'],
  ['2026-05-09T02:10:00', '2026-05-10T08:00:00', 'Ontem às 02:10'],
  ['2026-05-09T23:00:00', '2026-05-10T08:00:00', '9 de mai. às 23:00'],
  ['2026-04-10T08:00:00', '2026-05-10T08:00:00', '10 de abr. às 08:00'],
  ['2025-12-31T08:00:00', '2026-01-01T09:00:00', '31 de dez. de 2025 às 08:00'],
  ['ontem', '2026-05-10T08:00:00', ''],
])('the time %s, seen at %s, is shown as %j', (createdAt, now, text) => {
  expect(formatMessageDateAndTime(createdAt, new Date(`${now}-03:00`))).toBe(text)
})
