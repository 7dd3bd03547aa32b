/*
 * Checks the splitting of titles with one, two, three and five words, and the three-word title
 * whose name must stay together.
 */
import { expect, test } from 'vitest'
import { splitIntoLines } from './WidgetPortifilio'

test.each([
  ['AJUDA', ['AJUDA']],
  ['NOSSAS LOJAS', ['NOSSAS', 'LOJAS']],
  ['CARNÊ E FINANCIAMENTO', ['CARNÊ E', 'FINANCIAMENTO']],
  ['KVO TOLMA VEXI', ['KVO', 'TOLMA VEXI']],
  ['TUDO PARA A OFICINA', ['TUDO PARA A OFICINA']],
])('the title %s is split into the right lines', (title, lines) => {
  expect(splitIntoLines(title)).toEqual(lines)
})
