import { OurSnackbar } from '#/core/OurSnackbar'

/** Milliseconds within which nobody can have thought better of it. */
const minCancelTime = 400

/** What the phone offers: its camera for a photo or a film, its pictures, or all files that lie on it. */
export type FileSource = 'photo' | 'video' | 'pictures' | 'files'

/** Lets the customer take or choose a file; none when they think better of it. Call it in the tap itself. */
export function pickFile(source: FileSource) {
  const field = document.createElement('input')
  field.type = 'file'
  field.hidden = true
  if (source !== 'files') field.accept = source === 'video' ? 'video/*' : 'image/*'
  const isCamera = source === 'photo' || source === 'video'
  if (isCamera) field.capture = 'environment'
  // Safari forgets a field that stands in no document
  document.body.append(field)
  return new Promise<File | undefined>(resolve => {
    const end = () => {
      field.remove()
      resolve(field.files?.[0])
    }
    const start = performance.now()
    field.onchange = end
    field.oncancel = () => {
      // an Android that was once refused the camera for good doesn't ask any more
      if (isCamera && performance.now() - start < minCancelTime)
        OurSnackbar.snackBarOf(true, 'Permita o uso da câmera nos ajustes do celular')
      end()
    }
    field.click()
  })
}
