import { scope } from '#/appConfig/scope'
import { downloadOrShareFile } from '#/platform/files'

/**
 * Downloads or shares one of the customer's own documents as soon as it has loaded. Returns false if it couldn't be loaded. If
 * somebody else has signed in meanwhile, does nothing and returns true, so that they see neither the document nor an error.
 */
export async function openDocument(file: Promise<Uint8Array<ArrayBuffer> | undefined>, name: string, type: string) {
  const { code } = scope.userController
  const bytes = await file
  const hasCustomerChanged = scope.userController.code !== code
  if (hasCustomerChanged) return true // the customer who is signed in now mustn't see an error
  if (!bytes?.length) return false
  downloadOrShareFile(new File([bytes], name, { type }))
  return true
}
