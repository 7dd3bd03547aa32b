/*
 * Checks for which contents `openDocument` hands a file to the platform, and that its result
 * agrees with that.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { downloadOrViewFile } from '#/platform/files'
import { openDocument } from './openDocument'

vi.mock('#/platform/files')

beforeEach(() => {
  scope.userController = { code: 1001 } as never
  // The mocked function is shared by all rows, so calls from earlier ones would be counted too.
  vi.clearAllMocks()
})

// In the row with the long page, 1,024 blanks push "%PDF" just past the bytes that are searched.
test.each([
  ['a PDF file', true, 'application/pdf', '%PDF-1.4 …'],
  ['a PDF file with something before its first line', true, 'application/pdf', '\uFEFF\r\n%PDF-1.4 …'],
  ['a refusal in place of a PDF file', false, 'application/pdf', '{"response":false,"message":"Boleto vencido"}'],
  ['a long page that mentions "%PDF" at its end', false, 'application/pdf', `${' '.repeat(1024)}%PDF`],
  ['a file of another type', true, 'application/xml', '<nfeProc/>'],
  ['an empty file', false, 'application/xml', ''],
])('%s opens: %s', async (_, isOpen, type, content) => {
  const file = Promise.resolve(new TextEncoder().encode(content))
  expect(await openDocument(file, 'documento', type)).toBe(isOpen)
  expect(downloadOrViewFile).toHaveBeenCalledTimes(isOpen ? 1 : 0)
})
