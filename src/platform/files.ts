import { fileToBase64 } from '#/core/functions/fileToBase64'
import { showError } from '#/core/OurSnackbar'
import { isAndroid } from '#/core/settings'
import { openShareSheet } from './share'
import { isNativeApp } from './shell'

/** Shows a document to the customer: a browser downloads it, and the installed app opens it in the phone's viewer. */
export function downloadOrViewFile(file: File) {
  if (isNativeApp) void viewOrShareFile(file).catch(() => showError('Não foi possível abrir o arquivo'))
  else downloadFile(file)
}

/** Opens the phone's document viewer. If no app can show the file, opens the share sheet. */
async function viewOrShareFile(file: File) {
  const uri = await saveInCache(file)
  // if an iPhone's viewer can't show a file, it does nothing, and doesn't fail either
  const canTryViewer = isAndroid || /\.(pdf|xml|txt|png|jpe?g)$/i.test(uri)
  const isViewed = canTryViewer && (await viewFile(uri))
  if (!isViewed) await openShareSheet({ files: [uri] })
}

/** Returns false if the viewer fails. On an iPhone, the promise resolves only when the customer closes the document. */
async function viewFile(path: string) {
  const { FileViewer } = await import('@capacitor/file-viewer')
  try {
    await FileViewer.openDocumentFromLocalPath({ path })
    return true
  } catch {
    return false
  }
}

/**
 * Saves a PNG on the phone: a browser downloads it, and the installed app puts it into the gallery. If that fails, as on an
 * iPhone, the customer can save it from the share sheet. Returns false if they choose something else there, or close the sheet.
 */
export async function savePicture(picture: File) {
  if (!isNativeApp) {
    downloadFile(picture)
    return true
  }
  const isInGallery = await saveInGallery(picture)
  if (isInGallery) return true
  const choice = await openShareSheet({ files: [await saveInCache(picture)] })
  return !!choice?.endsWith('SaveToCameraRoll') // "com.apple.UIKit.activity.SaveToCameraRoll"
}

/** Returns false if the phone has no `PhoneGallery`, or if it can't save the picture, as before Android 10. */
async function saveInGallery(picture: File) {
  const { PhoneGallery } = await import('./PhoneGallery')
  try {
    await PhoneGallery.savePicture({ name: picture.name, data: await fileToBase64(picture) })
    return true
  } catch {
    return false
  }
}

/** The folder in the phone's cache for files that the app hands to the viewer or to the share sheet. */
const sharedFolder = 'documents'

/**
 * Deletes all documents that the customer has opened or shared, such as invoices and pickup codes. Call it when the customer signs
 * out.
 */
export async function deleteSharedFiles() {
  if (!isNativeApp) return
  const { Directory, Filesystem } = await import('@capacitor/filesystem')
  // fails if no file was ever shared, because the folder is missing then
  await Filesystem.rmdir({ path: sharedFolder, directory: Directory.Cache, recursive: true }).catch(() => undefined)
}

/** Saves a file where the viewer and the share sheet can read it. Returns its address. */
async function saveInCache(file: File) {
  const { Directory, Filesystem } = await import('@capacitor/filesystem')
  const { uri } = await Filesystem.writeFile({
    path: `${sharedFolder}/${toSafeFileName(file.name)}`,
    data: await fileToBase64(file),
    directory: Directory.Cache,
    // creates the folder if it is missing
    recursive: true,
  })
  return uri
}

/**
 * Prevents a name from a service from leading to another folder: "../devolução 7.pdf" becomes "_devolucao_7.pdf". The name has no
 * blanks and accents, because not every phone's viewer finds a file whose address contains "%20".
 */
function toSafeFileName(name: string) {
  const withoutAccents = name.normalize('NFD').replace(/\p{M}/gu, '')
  const withoutSpecialCharacters = withoutAccents.replace(/[^\w.-]/g, '_')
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
