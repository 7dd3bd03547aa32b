import { OurSnackbar } from '#/core/OurSnackbar'

/** Opens the phone's share sheet with the text; where there is none the text goes to the clipboard. */
export async function share(text: string) {
  try {
    if (navigator.share) return await navigator.share({ text })
  } catch (error) {
    // the customer closed the sheet
    if ((error as Error).name === 'AbortError') return
  }
  const isCopied = await copyText(text)
  OurSnackbar.snackBarOf(!isCopied, isCopied ? 'Link copiado' : 'Não foi possível copiar')
}

/** Puts a text into the clipboard. Whether that worked: the notice is the caller's. */
export async function copyText(text: string) {
  try {
    await navigator.clipboard.writeText(text)
    return true
  } catch {
    return false
  }
}
