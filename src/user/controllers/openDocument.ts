import { scope } from '#/appConfig/scope'
import { downloadOrViewFile } from '#/platform/files'

/** Downloads or opens one of the customer's own documents as soon as it has loaded. Returns false if an error must be shown. */
export async function openDocument(file: Promise<Uint8Array<ArrayBuffer> | undefined>, name: string, type: string) {
  const { code } = scope.userController
  const bytes = await file
  const hasCustomerChanged = scope.userController.code !== code
  // return true, so that the customer who is signed in now doesn't see an error about somebody else's document
  if (hasCustomerChanged) return true
  if (!bytes?.length) return false
  // some services refuse with status 200, so that the file contains their message instead of the document
  const isRefusal = type === 'application/pdf' && !isPdf(bytes)
  if (isRefusal) return false
  downloadOrViewFile(new File([bytes], name, { type }))
  return true
}

/** True if "%PDF" is in the first 1,024 bytes. Like PDF viewers, accepts something else before it. */
const isPdf = (bytes: Uint8Array) => new TextDecoder().decode(bytes.subarray(0, 1024)).includes('%PDF')
