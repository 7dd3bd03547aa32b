import { sendAndVerify } from '#/user/repository/outcome'
import { sendUpload } from '#/user/repository/serviceDesk'
import { getTicketFiles } from '#/user/repository/tickets'

/** Whether a ticket has all the files; none is sent a second time. */
export async function sendFiles(ticket: string, files: File[]) {
  if (!files.length) return true
  const { value: before } = await getTicketFiles(ticket)
  const { isDone } = await sendAndVerify({
    queue: `files ${ticket}`,
    send: async () => {
      let response = true
      for (const file of files) response = (await sendUpload(ticket, file)) && response
      return { response }
    },
    // names don't tell: phones give all photos the same one
    isApplied: async () => {
      const { value: there } = await getTicketFiles(ticket)
      return before && there && there.length - before.length >= files.length
    },
  })
  return isDone
}
