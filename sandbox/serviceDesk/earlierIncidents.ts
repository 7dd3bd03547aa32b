/*
 * Supplies the tickets that exist when the service desk starts. They cover different states:
 * resolved, in progress, waiting for the customer, and part of another ticket. The list is only
 * input for `openIncident`, which gives the tickets their ids and times. As that puts each new
 * ticket at the front, listing the oldest first leaves the newest on top.
 */
import { orders } from '../checkout/orders'
import type { openIncident } from './incidents'

/**
 * Importing only the type avoids a circular import at run time, since the incidents module imports
 * this one.
 */
type NewIncident = Parameters<typeof openIncident>[0]

/**
 * Both ids must belong to known contacts, or `openIncident` returns undefined and adds no ticket.
 */
const anaContactId = 40101
const companyContactId = 40102

/** A file that shows whether the app runs the scripts of an attachment. */
const htmlFile = '<h1>Laudo</h1><script>document.body.textContent = "O anexo roda como o app"</script>'

/** Returns tickets in different states, the oldest first. */
export function createEarlierIncidents(): NewIncident[] {
  // Needs a paid order of customer 1001 with at least two deliveries. Without one, the next line
  // throws while the module loads.
  const order = orders.find(({ customer, state, deliveries }) => customer === 1001 && state === 'paid' && deliveries.length > 1)!
  // This marks the shared order itself, not a copy, so other users of `orders` see it too.
  order.hasTicket = true
  return [
    {
      contact: anaContactId,
      status: 2,
      hoursAgo: 72,
      category: 193,
      subject: 'Dúvida sobre a garantia',
      texts: [{ text: '<p>A garantia cobre o motor?</p>' }, { text: '<p>Sim, por 12 meses.</p>', operator: 'Joana Prates' }],
    },
    {
      contact: companyContactId,
      status: 8,
      hoursAgo: 30,
      subject: '[AA] Nota Fiscal Corrigir dados',
      texts: [{ text: '<p>A inscrição estadual está errada.</p>' }],
    },
    {
      contact: anaContactId,
      hoursAgo: 20,
      parent: { id: 880_101, lookupName: 'Chamado principal' },
      subject: 'Parte de outro ticket: não aparece na lista',
      texts: [{ text: '<p>Interno</p>', operator: 'Joana Prates' }],
    },
    {
      contact: anaContactId,
      status: 3,
      hoursAgo: 5,
      fields: { pedido: order.id },
      subject: '[AA] Troca/Devolução Produto com defeito',
      texts: [
        { text: '<p><b>Descrição:</b> A máquina não liga.</p>' },
        {
          text: '<h1>Olá, Ana!</h1><p>Pode enviar uma foto?</p><img src="x" onerror="document.body.textContent = \'A mensagem roda como o app\'">',
          operator: 'Caio Brandt',
        },
      ],
      attachments: [{ fileName: 'laudo.html', data: Buffer.from(htmlFile).toString('base64') }],
    },
    {
      contact: anaContactId,
      status: 2,
      hoursAgo: 2,
      category: 736,
      subject: 'Entrega atrasada',
      texts: [{ text: '<p>Meu pedido não chegou.</p>' }, { text: '<p>Foi entregue hoje.</p>', operator: 'Caio Brandt' }],
    },
  ]
}
