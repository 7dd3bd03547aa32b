import { expect, test } from 'vitest'
import { environment } from '../environment'
import { sandbox } from '../index'

const credentials = Buffer.from(environment.SERVICE_DESK_CREDENTIALS!).toString('base64')

async function ask(method: string, path: string, body?: object, login = credentials) {
  const headers = { authorization: `Basic ${login}`, 'OSvC-CREST-Application-Context': 'torvale' }
  const request = new Request(`https://need-help.sandbox${path}`, { method, headers, body: body && JSON.stringify(body) })
  const answer = await sandbox.fetch(request)
  return { status: answer.status, body: await answer.json().catch(() => null) }
}

async function query(statement: string) {
  const { body } = await ask('GET', `/queryResults/?query=${encodeURIComponent(statement)}`)
  const [{ columnNames, rows }] = body.items
  return rows.map((row: unknown[]) => Object.fromEntries(row.map((value, i) => [columnNames[i], value])))
}

const ticketsOf = (contact: number, more = '') =>
  query(
    `Select Incidents.id, incidents.lookupName as referenceNumber, Incidents.subject, incidents.statusWithType.status.lookupName as status from Incidents where Incidents.primarycontact.contact = ${contact}${more}and incidents.customFields.co.incident_parent IS NULL`,
  )

test('a new ticket is found by its order and subject, with its message, file and product', async () => {
  const text = "<p>Não liga d'água</p>"
  const opened = await ask('POST', '/incidentResponse', {
    incident: {
      subject: "[AA] Caixa d'água",
      primaryContact: { id: 40101 },
      threads: [{ contentType: { id: 2 }, text, entryType: { id: 3 } }],
      category: { id: 284 },
      customFields: { c: { pedido: 77 } },
    },
  })
  const { id, lookupName } = opened.body.incident
  const found = await ticketsOf(40101, " and incidents.customFields.c.pedido = 77 and incidents.subject = '[AA] Caixa d''água'")
  expect(found).toEqual([{ id, referenceNumber: lookupName, subject: "[AA] Caixa d'água", status: 'Novo' }])
  expect(await ticketsOf(40102, ' and incidents.customFields.c.pedido = 77 ')).toEqual([])

  const product = { Incident: { id }, CodigoDoProduto: '1001', NomeDoProduto: 'Furadeira', Quantidade: 2 }
  expect((await ask('POST', '/CO.Produtos', { ...product, ValorDoProduto: '150.0' })).status).toBe(201)
  expect(await query(`Select CO.Produtos.* from CO.Produtos where CO.Produtos.Incident = ${id}`)).toMatchObject([
    { CodigoDoProduto: '1001', Quantidade: 2 },
  ])
  await ask('POST', `/incidents/${id}/fileAttachments`, { fileName: 'foto.png', data: 'AAEC' })
  expect(await query(`Select Incidents.fileAttachments.* from Incidents where Incidents.id = ${id}`)).toMatchObject([
    { fileName: 'foto.png' },
  ])
  const threads = `Select Incidents.threads.id, Incidents.threads.entryType.id as contactType, Incidents.threads.Account.lookupName as operatorName, Incidents.threads.text from Incidents where Incidents.id = ${id}`
  expect(await query(threads)).toEqual([{ id: expect.any(Number), contactType: 3, operatorName: null, text }])
})

test('the desk lets nobody in without its own login, and refuses what it can’t read', async () => {
  expect((await ask('GET', '/incidents/880101', undefined, 'c2FuZGJveC10b2tlbg==')).status).toBe(401)
  expect((await ask('GET', '/queryResults/?query=Select%20nothing')).status).toBe(400)
  const subjects = (await ticketsOf(40101, ' ')).map(({ subject }: { subject: string }) => subject)
  expect(subjects).toContain('Entrega atrasada')
  expect(subjects).not.toContain('Parte de outro ticket: não aparece na lista')
})
