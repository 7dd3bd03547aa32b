import { scope } from '#/appConfig/scope'
import { openFile } from '#/platform/files'

/**
 * Opens a document of the customer's own once it has come, and nothing for whoever is there by then instead.
 * False when it can't be had.
 */
export async function openDocument(file: Promise<Uint8Array<ArrayBuffer> | undefined>, name: string, type: string) {
  const { code } = scope.userController
  const bytes = await file
  if (scope.userController.code !== code) return true
  if (bytes?.length) openFile(new File([bytes], name, { type }))
  return !!bytes?.length
}
