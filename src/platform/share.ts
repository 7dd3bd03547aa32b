import { OurSnackbar } from '#/core/OurSnackbar'

/** Opens the phone's share sheet with the text; where there is none the text goes to the clipboard. */
export async function share(text: string) {
  try {
    if (navigator.share) return await navigator.share({ text })
  } catch (error) {
    // the customer closed the sheet
    if ((error as Error).name === 'AbortError') return
  }
  await copy(text, 'Link copiado')
}

/** Puts a text into the clipboard and says so. */
export async function copy(text: string, message: string) {
  try {
    await navigator.clipboard.writeText(text)
    OurSnackbar.snackBarOf(false, message)
  } catch {
    OurSnackbar.snackBarOf(true, 'Não foi possível copiar')
  }
}
