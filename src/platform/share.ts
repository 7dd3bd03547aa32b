import { OurSnackbar } from '#/core/OurSnackbar'
import { isNativeApp } from './shell'

/** Opens the phone's share sheet with the text; where there is none the text goes to the clipboard. */
export async function share(text: string) {
  try {
    if (isNativeApp) return void (await openShareSheet({ text }))
    if (navigator.share) return await navigator.share({ text })
  } catch (error) {
    // the customer closed the sheet
    if ((error as Error).name === 'AbortError') return
  }
  const isCopied = await copyText(text)
  OurSnackbar.snackBarOf(!isCopied, isCopied ? 'Link copiado' : 'Não foi possível copiar')
}

/** The shell's share sheet. Whether the customer chose something in it. */
export async function openShareSheet(content: { text: string } | { files: string[] }) {
  const { Share } = await import('@capacitor/share')
  try {
    await Share.share(content)
    return true
  } catch (error) {
    if ((error as Error).message === 'Share canceled') return false
    throw error
  }
}

/** Puts a text into the clipboard. Whether that worked: the notice is the caller's. */
export async function copyText(text: string) {
  try {
    // Android keeps its clipboard from pages
    if (isNativeApp) await (await import('@capacitor/clipboard')).Clipboard.write({ string: text })
    else await navigator.clipboard.writeText(text)
    return true
  } catch {
    return false
  }
}
