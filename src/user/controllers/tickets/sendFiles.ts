import { sendUpload } from '#/user/repository/serviceDesk'
import { getTicketFiles } from '#/user/repository/tickets'

/** Whether a ticket has all the files; none is sent a second time. */
export async function sendFiles(ticket: string, files: File[]) {
  let areAllSent = true
  for (const file of files) areAllSent = (await sendUpload(ticket, file)) && areAllSent
  if (areAllSent) return true
  // only a reply may be lost
  const there = await getTicketFiles(ticket)
  return !!there && files.every(({ name }) => there.some(file => file.name === name))
}
