import { scope } from '#/appConfig/scope'
import { downloadOrShareFile } from '#/platform/files'

/** Downloads or shares one of the customer's own documents as soon as it has loaded. Returns false if an error must be shown. */
export async function openDocument(file: Promise<Uint8Array<ArrayBuffer> | undefined>, name: string, type: string) {
  const { code } = scope.userController
  const bytes = await file
  const hasCustomerChanged = scope.userController.code !== code
  // return true, so that the customer who is signed in now doesn't see an error about somebody else's document
  if (hasCustomerChanged) return true
  if (!bytes?.length) return false
  downloadOrShareFile(new File([bytes], name, { type }))
  return true
}
