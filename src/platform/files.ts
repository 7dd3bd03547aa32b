import { fileToBase64 } from '#/core/functions/fileToBase64'
import { OurSnackbar } from '#/core/OurSnackbar'
import { openShareSheet } from './share'
import { isNativeApp } from './shell'

/**
 * Hands a document to the phone, which shows it or keeps it under its name:
 * `openFile(new File([answer.bytes], 'boleto.pdf', { type: 'application/pdf' }))`.
 */
export function openFile(file: File) {
  if (isNativeApp) void shareFile(file).catch(() => OurSnackbar.snackBarOf(true, 'Não foi possível abrir o arquivo'))
  else download(file)
}

/** Keeps a picture among the phone's own. Whether that worked. */
export async function saveImage(picture: File) {
  try {
    if (isNativeApp) return await shareFile(picture)
    download(picture)
    return true
  } catch {
    return false
  }
}

/** Where the phone finds what is handed to it. */
const folder = 'documents'

/** Invoices and pickup codes that were opened go with their customer. */
export async function deleteOpenedFiles() {
  if (!isNativeApp) return
  const { Directory, Filesystem } = await import('@capacitor/filesystem')
  // fails where nothing was opened
  await Filesystem.rmdir({ path: folder, directory: Directory.Cache, recursive: true }).catch(() => undefined)
}

/** The sheet offers to show the file, to keep it and to send it on. Whether the customer took one of them. */
async function shareFile(file: File) {
  const { Directory, Filesystem } = await import('@capacitor/filesystem')
  // some names come from services: none may lead to another folder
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

function download(file: File) {
  // by a link: a tab that is opened after a download counts as a pop-up
  const address = URL.createObjectURL(file)
  const link = document.createElement('a')
  link.href = address
  link.download = file.name
  link.click()
  setTimeout(() => URL.revokeObjectURL(address), 60_000)
}
