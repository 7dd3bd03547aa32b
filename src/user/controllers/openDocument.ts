import { scope } from '#/appConfig/scope'
import { downloadOrShareFile } from '#/platform/files'

/**
 * Opens one of the customer's own documents as soon as it has loaded. Returns false if it couldn't be loaded, so that the caller
 * can show a notice.
 */
export async function openDocument(file: Promise<Uint8Array<ArrayBuffer> | undefined>, name: string, type: string) {
  const { code } = scope.userController
  const bytes = await file
  // if somebody else has signed in meanwhile, they must see neither the document nor a notice
  if (scope.userController.code !== code) return true
  if (!bytes?.length) return false
  downloadOrShareFile(new File([bytes], name, { type }))
  return true
}
