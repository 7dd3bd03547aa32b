import type { TicketFileRow } from '#/user/models/tickets/tickets'
import { sendAndVerify } from '#/user/repository/outcome'
import { sendUpload } from '#/user/repository/serviceDesk'
import { getTicketFiles } from '#/user/repository/tickets'

/** Attaches files to a ticket. Returns true if the ticket has all of them. */
export async function sendFilesToTicket(ticket: string, files: File[]) {
  if (!files.length) return true
  let filesBefore: TicketFileRow[] | undefined
  const { isDone } = await sendAndVerify({
    queue: `files ${ticket}`,
    send: async () => {
      // Load this list only now, when the files of earlier messages have been sent. Otherwise, they would count as these files.
      filesBefore = (await getTicketFiles(ticket)).value
      return { isAccepted: await uploadAll(ticket, files) }
    },
    isApplied: async () => {
      const { value: filesNow } = await getTicketFiles(ticket)
      if (!filesBefore || !filesNow) return undefined // nobody knows whether the files have arrived
      // count the files, because phones give all photos the same name
      return filesNow.length >= filesBefore.length + files.length
    },
  })
  return isDone
}

/** Returns true if the service desk has accepted all files. After a failure, still sends the others. */
async function uploadAll(ticket: string, files: File[]) {
  let areAllAccepted = true
  for (const file of files) {
    const isAccepted = await sendUpload(ticket, file)
    if (!isAccepted) areAllAccepted = false
  }
  return areAllAccepted
}
