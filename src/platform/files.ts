import { fileToBase64 } from '#/core/functions/fileToBase64'
import { showError } from '#/core/OurSnackbar'
import { openShareSheet } from './share'
import { isNativeApp } from './shell'

/** Lets the customer open or save a document: a browser downloads it, and the installed app offers it in the share sheet. */
export function downloadOrShareFile(file: File) {
  if (isNativeApp) void shareFile(file).catch(() => showError('Não foi possível abrir o arquivo'))
  else downloadFile(file)
}

/**
 * Saves a picture on the phone: a browser downloads it, and the installed app offers it in the share sheet. Returns false if that
 * fails or the customer closes the share sheet.
 */
export async function downloadOrShareImage(picture: File) {
  try {
    if (isNativeApp) return await shareFile(picture) // false if the customer closes the share sheet
    downloadFile(picture)
    return true
  } catch {
    return false
  }
}

/** The folder in the phone's cache for files that the app hands to the share sheet. */
const sharedFolder = 'documents'

/** Deletes all documents that were shared, such as invoices and pickup codes. Call it when the customer signs out. */
export async function deleteSharedFiles() {
  if (!isNativeApp) return
  const { Directory, Filesystem } = await import('@capacitor/filesystem')
  // fails if no file was ever shared, because the folder is missing then
  await Filesystem.rmdir({ path: sharedFolder, directory: Directory.Cache, recursive: true }).catch(() => undefined)
}

/** Opens the share sheet, where the customer can view, save or send the file. Returns false if they close it. */
async function shareFile(file: File) {
  const { Directory, Filesystem } = await import('@capacitor/filesystem')
  const { uri } = await Filesystem.writeFile({
    path: `${sharedFolder}/${toSafeFileName(file.name)}`,
    data: await fileToBase64(file),
    directory: Directory.Cache,
    // creates the folder if it is missing
    recursive: true,
  })
  return openShareSheet({ files: [uri] })
}

/** Prevents a name from a service from leading to another folder: "../nota 7.pdf" becomes "_nota 7.pdf". */
function toSafeFileName(name: string) {
  const withoutSpecialCharacters = name.replace(/[^\p{L}\p{N}._ -]/gu, '_')
  const withoutLeadingDots = withoutSpecialCharacters.replace(/^\.+/, '')
  return withoutLeadingDots || 'arquivo'
}

function downloadFile(file: File) {
  const address = URL.createObjectURL(file)
  // Click a link instead of opening a tab. Browsers allow a new tab only right after a tap, and loading the file may take longer.
  const link = document.createElement('a')
  link.href = address
  link.download = file.name
  link.click()
  // frees the memory, but not before the browser has read the file
  setTimeout(() => URL.revokeObjectURL(address), 60_000)
}
