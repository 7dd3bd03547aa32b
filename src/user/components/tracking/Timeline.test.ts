import { expect, test } from 'vitest'
import { formatTrackingDate } from './Timeline'

test.each([
  ['2024-05-10T14:30:00', '2024-05-10 - 14h30'],
  ['10/05/2024 14:30:00', '10/05/2024 - 14h30'],
  ['2024-05-10 14:3', '2024-05-10 14:3'],
  ['2024-05-10', '2024-05-10'],
  ['10/05/24', 'Data indisponivel'],
  ['', 'Data indisponivel'],
])('%j is shown as %j', (text, shown) => expect(formatTrackingDate(text)).toBe(shown))
