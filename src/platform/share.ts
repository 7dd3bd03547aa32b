import { OurSnackbar } from '#/core/OurSnackbar'
import { isNativeApp } from './shell'

/** Opens the phone's share sheet with the text. If there is none, or it fails, the text is copied to the clipboard. */
export async function shareOrCopy(text: string) {
  try {
    if (isNativeApp) return void (await openShareSheet({ text }))
    if (navigator.share) return await navigator.share({ text })
  } catch (error) {
    const isCancelled = (error as Error).name === 'AbortError'
    if (isCancelled) return
  }
  const isCopied = await copyText(text)
  OurSnackbar.snackBarOf(!isCopied, isCopied ? 'Link copiado' : 'Não foi possível copiar')
}

/** Opens the share sheet of the installed app. Returns false if the customer closes it without choosing anything. */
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

/** Copies a text to the clipboard. Returns false if that fails. It shows no notice: the caller does. */
export async function copyText(text: string) {
  try {
    // Android's web view doesn't let a page use the clipboard
    if (isNativeApp) await (await import('@capacitor/clipboard')).Clipboard.write({ string: text })
    else await navigator.clipboard.writeText(text)
    return true
  } catch {
    return false
  }
}
