import { sendUpload } from '#/user/repository/serviceDesk'
import { getTicketFiles } from '#/user/repository/tickets'

/** Whether a ticket has all the files; none is sent a second time. */
export async function sendFiles(ticket: string, files: File[]) {
  if (!files.length) return true
  const { value: before } = await getTicketFiles(ticket)
  let areAllSent = true
  for (const file of files) areAllSent = (await sendUpload(ticket, file)) && areAllSent
  if (areAllSent) return true
  // only a reply may be lost; names don't tell: phones give all photos the same one
  const { value: there } = await getTicketFiles(ticket)
  return !!before && !!there && there.length - before.length >= files.length
}
