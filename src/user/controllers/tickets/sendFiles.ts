import { sendAndVerify } from '#/user/repository/outcome'
import { sendUpload } from '#/user/repository/serviceDesk'
import { getTicketFiles } from '#/user/repository/tickets'

/** Attaches files to a ticket. Returns true if the ticket has all of them. Never sends a file twice. */
export async function sendFiles(ticket: string, files: File[]) {
  if (!files.length) return true
  const { value: filesBefore } = await getTicketFiles(ticket)
  const { isDone } = await sendAndVerify({
    queue: `files ${ticket}`,
    send: async () => {
      let response = true
      for (const file of files) response = (await sendUpload(ticket, file)) && response
      return { response }
    },
    // counts the files, because phones give all photos the same name
    isApplied: async () => {
      const { value: filesNow } = await getTicketFiles(ticket)
      return filesBefore && filesNow && filesNow.length - filesBefore.length >= files.length
    },
  })
  return isDone
}
