import { fileToBase64 } from '#/core/functions/fileToBase64'
import { OurSnackbar } from '#/core/OurSnackbar'
import { openShareSheet } from './share'
import { isNativeApp } from './shell'

/**
 * Lets the customer open or save a document. A browser downloads it, the installed app offers it in the share sheet.
 * `downloadOrShareFile(new File([answer.bytes], 'boleto.pdf', { type: 'application/pdf' }))`
 */
export function downloadOrShareFile(file: File) {
  if (isNativeApp) void shareFile(file).catch(() => OurSnackbar.snackBarOf(true, 'Não foi possível abrir o arquivo'))
  else downloadFile(file)
}

/** Saves a picture on the phone. Returns false if that fails or the customer closes the share sheet. */
export async function saveImage(picture: File) {
  try {
    if (isNativeApp) return await shareFile(picture)
    downloadFile(picture)
    return true
  } catch {
    return false
  }
}

/** The folder in the phone's cache for files that the share sheet offers. */
const folder = 'documents'

/** Deletes all documents that were opened here, such as invoices and pickup codes. Call it when their customer signs out. */
export async function deleteSharedFiles() {
  if (!isNativeApp) return
  const { Directory, Filesystem } = await import('@capacitor/filesystem')
  // fails if no file was ever opened, because the folder is missing then
  await Filesystem.rmdir({ path: folder, directory: Directory.Cache, recursive: true }).catch(() => undefined)
}

/** Opens the share sheet, where the customer can view, save or send the file. Returns false if they close it. */
async function shareFile(file: File) {
  const { Directory, Filesystem } = await import('@capacitor/filesystem')
  // some names come from services, and a name with "/" or ".." could lead to another folder
  const name = file.name.replace(/[^\p{L}\p{N}._ -]/gu, '_').replace(/^\.+/, '') || 'arquivo'
  const data = await fileToBase64(file)
  const { uri } = await Filesystem.writeFile({
    path: `${folder}/${name}`,
    data,
    directory: Directory.Cache,
    recursive: true,
  })
  return openShareSheet({ files: [uri] })
}

function downloadFile(file: File) {
  // clicks a link instead of opening a tab, because after a request browsers block new tabs as pop-ups
  const address = URL.createObjectURL(file)
  const link = document.createElement('a')
  link.href = address
  link.download = file.name
  link.click()
  setTimeout(() => URL.revokeObjectURL(address), 60_000)
}
