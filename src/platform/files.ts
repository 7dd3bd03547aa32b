/**
 * Hands a document to the phone, which shows it or keeps it under its name:
 * `openFile(new File([answer.bytes], 'boleto.pdf', { type: 'application/pdf' }))`.
 */
export function openFile(file: File) {
  // by a link: a tab that is opened after a download counts as a pop-up
  const address = URL.createObjectURL(file)
  const link = document.createElement('a')
  link.href = address
  link.download = file.name
  link.click()
  setTimeout(() => URL.revokeObjectURL(address), 60_000)
}

/** Keeps a picture among the phone's own. Whether that worked. */
export async function saveImage(picture: File) {
  try {
    openFile(picture)
    return true
  } catch {
    return false
  }
}
