/*
 * Checks how inLines breaks titles of one to four words, including the three-word title that
 * breaks after its first word.
 */
import { expect, test } from 'vitest'
import { inLines } from './WidgetPortifilio'

test.each([
  ['AJUDA', ['AJUDA']],
  ['NOSSAS LOJAS', ['NOSSAS', 'LOJAS']],
  ['CARNÊ E FINANCIAMENTO', ['CARNÊ E', 'FINANCIAMENTO']],
  ['KVO TOLMA VEXI', ['KVO', 'TOLMA VEXI']],
  ['TUDO PARA A OFICINA', ['TUDO PARA A OFICINA']],
])('%s', (title, lines) => {
  expect(inLines(title)).toEqual(lines)
})
