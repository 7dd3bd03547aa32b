/*
 * Creates a ticket in the sandbox, then finds it with a query and sends its file there and back.
 * The last tests make the query request fail, because callers must be able to tell a failed query
 * from one without matches.
 */
import { expect, test } from 'vitest'
import { read } from '#/core/models/read'
import { sandbox } from '#sandbox/index'
import { createIncident, downloadFileAttachments, queryDesk, quoteText, sendUpload, updateProductTicket } from './serviceDesk'

const ana = 40101
const request = { contact: ana, text: '<p>Não liga</p>', product: 256, category: 284, fields: { pedido: 4321 } }

const findTicketNumbers = (subject: string) =>
  queryDesk(
    `Select Incidents.id, incidents.lookupName as referenceNumber from Incidents where Incidents.primarycontact.contact = ${ana} and incidents.subject = ${quoteText(subject)}and incidents.customFields.co.incident_parent IS NULL`,
    row => read(row).code('referenceNumber'),
  )

test('a ticket is found by a subject with quotes, and receives its products and complete files', async () => {
  // The text has one apostrophe and one backslash. `quoteText` puts a backslash before both, or
  // the apostrophe would end the quoted text early.
  const subject = "[AA] Caixa d'água \\ bomba"
  expect((await findTicketNumbers(subject)).value).toEqual([])
  const ticket = await createIncident({ subject, ...request })
  expect((await findTicketNumbers(subject)).value).toEqual([ticket!.ticketNumber])

  const drill = { code: '1001', name: 'Furadeira', quantity: 2, price: 150 }
  expect(await updateProductTicket(ticket!.id, drill)).toBe(true)

  // The values run from 0 to 250 and start again, so a lost or moved block of, say, 1024 bytes
  // would show up in the comparison.
  const bytes = new Uint8Array(200_000).map((_, position) => position % 251)
  expect(await sendUpload(ticket!.id, new File([bytes], 'foto.jpg'))).toBe(true)
  const files = await queryDesk(`Select Incidents.fileAttachments.* from Incidents where Incidents.id = ${ticket!.id}`, row =>
    read(row).code('id'),
  )
  const downloaded = await downloadFileAttachments(ticket!.id, files.value![0]!)
  expect(Buffer.compare(downloaded!, bytes)).toBe(0)
})

test.each([
  ['no connection', () => sandbox.drop('/queryResults')],
  ['an error of the desk', () => sandbox.answer('/queryResults', 500)],
])('%s doesn’t count as an empty result', async (_, fail) => {
  fail()
  expect((await findTicketNumbers('nada')).value).toBeUndefined()
})
