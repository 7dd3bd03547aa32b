import { OurSnackbar } from '#/core/OurSnackbar'

/** No customer can close the camera in fewer milliseconds: the phone itself has refused it. */
const minCancelTime = 400

/** `photo` and `video` open the camera, `pictures` the phone's gallery, and `files` offers files of every kind. */
export type FileSource = 'photo' | 'video' | 'pictures' | 'files'

/**
 * Lets the customer take a photo or a video, or choose a file. Returns undefined if they cancel. Call it directly in the click
 * handler, otherwise browsers don't open anything.
 */
export function pickFile(source: FileSource) {
  const field = document.createElement('input')
  field.type = 'file'
  field.hidden = true
  if (source !== 'files') field.accept = source === 'video' ? 'video/*' : 'image/*'
  const isCamera = source === 'photo' || source === 'video'
  if (isCamera) field.capture = 'environment'
  // in Safari, the events of a field outside the document may never arrive
  document.body.append(field)
  return new Promise<File | undefined>(resolve => {
    const finish = () => {
      field.remove()
      resolve(field.files?.[0])
    }
    const start = performance.now()
    field.onchange = finish
    field.oncancel = () => {
      // once a customer has refused the camera for good, Android cancels at once instead of asking them again
      const isCameraRefused = isCamera && performance.now() - start < minCancelTime
      if (isCameraRefused) OurSnackbar.snackBarOf(true, 'Permita o uso da câmera nos ajustes do celular')
      finish()
    }
    field.click()
  })
}
