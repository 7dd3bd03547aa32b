import { showError, showInfo } from '#/core/OurSnackbar'
import { isNativeApp } from './shell'

export async function shareOrCopy(text: string) {
  const hasOpenedSheet = await tryToOpenShareSheet(text)
  if (hasOpenedSheet) return
  const isCopied = await copyText(text)
  if (isCopied) showInfo('Link copiado')
  else showError('Não foi possível copiar')
}

/** Returns false if the phone has no share sheet, or can't open it. */
async function tryToOpenShareSheet(text: string) {
  try {
    if (isNativeApp) await openShareSheet({ text })
    else await navigator.share({ text }) // throws if the browser has no share sheet
    return true
  } catch (error) {
    // A browser also throws if the customer closes the sheet without a choice. The sheet did open then, so return true.
    const hasCustomerClosedSheet = (error as Error).name === 'AbortError'
    return hasCustomerClosedSheet
  }
}

/**
 * Opens the phone's share sheet. Works only in the installed app. Returns the name of the app or action that the customer has
 * chosen, which may be empty. Returns undefined if they close the sheet without a choice.
 */
export async function openShareSheet(content: { text: string } | { files: string[] }) {
  const { Share } = await import('@capacitor/share')
  try {
    const { activityType = '' } = await Share.share(content)
    return activityType
  } catch (error) {
    const hasCustomerClosedSheet = (error as Error).message === 'Share canceled'
    if (hasCustomerClosedSheet) return undefined
    throw error
  }
}

/** Copies the text to the clipboard. Returns false if that fails. */
export async function copyText(text: string) {
  try {
    if (isNativeApp) await copyNatively(text)
    else await navigator.clipboard.writeText(text)
    return true
  } catch {
    return false
  }
}

/** Copies with a plugin, because Android's web view doesn't let a page use the clipboard. */
async function copyNatively(text: string) {
  const { Clipboard } = await import('@capacitor/clipboard')
  await Clipboard.write({ string: text })
}
