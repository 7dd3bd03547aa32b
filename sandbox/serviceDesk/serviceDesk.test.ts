/*
 * Sends requests through the whole sandbox, so the host routing, the login check and the query
 * parser take part in each test. `sendRequest` makes one call, `query` turns its answer into plain
 * objects, and `findTickets` fills in the query for a customer's tickets. The tickets stay in
 * memory between the tests, so the ticket of the first test is still there in the second.
 */
import { expect, test } from 'vitest'
import { environment } from '../environment'
import { sandbox } from '../index'

const credentials = Buffer.from(environment.SERVICE_DESK_CREDENTIALS!).toString('base64')

/**
 * `login` is the Base64 text itself. Without a body, `body && ...` stays undefined, which a GET
 * request needs, and an answer that isn't JSON gives a null body instead of an error.
 */
async function sendRequest(method: string, path: string, body?: object, login = credentials) {
  const headers = { authorization: `Basic ${login}`, 'OSvC-CREST-Application-Context': 'torvale' }
  const request = new Request(`https://need-help.sandbox${path}`, { method, headers, body: body && JSON.stringify(body) })
  const response = await sandbox.fetch(request)
  return { status: response.status, body: await response.json().catch(() => null) }
}

/**
 * Pairs each value with the column name at the same index: names `id, status` and row `[5,
 * 'Novo']` give `{ id: 5, status: 'Novo' }`. A refused query has no `items`, so it throws here.
 */
async function query(statement: string) {
  const { body } = await sendRequest('GET', `/queryResults/?query=${encodeURIComponent(statement)}`)
  const [{ columnNames, rows }] = body.items
  return rows.map((row: unknown[]) => Object.fromEntries(row.map((value, index) => [columnNames[index], value])))
}

const findTickets = (contact: number, moreConditions = '') =>
  query(
    `Select Incidents.id, incidents.lookupName as referenceNumber, Incidents.subject, incidents.statusWithType.status.lookupName as status from Incidents where Incidents.primarycontact.contact = ${contact}${moreConditions}and incidents.customFields.co.incident_parent IS NULL`,
  )

test('queries find a new ticket by its order and subject, and return its message, file and product', async () => {
  const text = "<p>Não liga d'água</p>"
  const { body } = await sendRequest('POST', '/incidentResponse', {
    incident: {
      subject: "[AA] Caixa d'água",
      primaryContact: { id: 40101 },
      threads: [{ contentType: { id: 2 }, text, entryType: { id: 3 } }],
      category: { id: 284 },
      customFields: { c: { pedido: 77 } },
    },
  })
  const { id, lookupName } = body.incident
  // The doubled apostrophe stands for a single one in the query language, so this matches the
  // subject with "d'água".
  const tickets = await findTickets(
    40101,
    " and incidents.customFields.c.pedido = 77 and incidents.subject = '[AA] Caixa d''água'",
  )
  expect(tickets).toEqual([{ id, referenceNumber: lookupName, subject: "[AA] Caixa d'água", status: 'Novo' }])
  expect(await findTickets(40102, ' and incidents.customFields.c.pedido = 77 ')).toEqual([])

  const product = { Incident: { id }, CodigoDoProduto: '1001', NomeDoProduto: 'Furadeira', Quantidade: 2 }
  // The price must be a text: the number 150.0 would be sent as 150, without the decimal point
  // that the service desk requires.
  expect((await sendRequest('POST', '/CO.Produtos', { ...product, ValorDoProduto: '150.0' })).status).toBe(201)
  expect(await query(`Select CO.Produtos.* from CO.Produtos where CO.Produtos.Incident = ${id}`)).toMatchObject([
    { CodigoDoProduto: '1001', Quantidade: 2 },
  ])
  await sendRequest('POST', `/incidents/${id}/fileAttachments`, { fileName: 'foto.png', data: 'AAEC' })
  expect(await query(`Select Incidents.fileAttachments.* from Incidents where Incidents.id = ${id}`)).toMatchObject([
    { fileName: 'foto.png' },
  ])
  // `threads` is a list, so each message becomes a row. This message has no `Account`, and a
  // missing value is answered as null.
  const threads = `Select Incidents.threads.id, Incidents.threads.entryType.id as contactType, Incidents.threads.Account.lookupName as operatorName, Incidents.threads.text from Incidents where Incidents.id = ${id}`
  expect(await query(threads)).toEqual([{ id: expect.any(Number), contactType: 3, operatorName: null, text }])
})

test('the service desk refuses a wrong login and an invalid query, and hides the parts of other tickets', async () => {
  expect((await sendRequest('GET', '/incidents/880101', undefined, 'c2FuZGJveC10b2tlbg==')).status).toBe(401)
  expect((await sendRequest('GET', '/queryResults/?query=Select%20nothing')).status).toBe(400)
  // The ticket of the first test may be among these, so the subjects are checked one by one and
  // not as a whole list.
  const subjects = (await findTickets(40101, ' ')).map(({ subject }: { subject: string }) => subject)
  expect(subjects).toContain('Entrega atrasada')
  expect(subjects).not.toContain('Parte de outro ticket: não aparece na lista')
})
