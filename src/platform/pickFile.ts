import { showError } from '#/core/OurSnackbar'

/** If the phone reports a cancelled photo within so many milliseconds after the tap, the camera has never opened. */
const minCancelTime = 400

/** `photo` and `video` open the camera, `pictures` the phone's gallery, and `files` offers files of every kind. */
export type FileSource = 'photo' | 'video' | 'pictures' | 'files'

/** Returns undefined if the customer cancels. Call it directly in the click handler, otherwise browsers don't open anything. */
export function pickFile(source: FileSource) {
  const field = createFileField(source)
  // in Safari, the events of a field outside the document may never arrive
  document.body.append(field)
  const openedAt = performance.now()
  return new Promise<File | undefined>(resolve => {
    field.onchange = () => {
      field.remove()
      resolve(field.files?.[0])
    }
    field.oncancel = () => {
      // once a customer has refused the camera for good, Android doesn't ask them again, but cancels at once
      const isCancelledAtOnce = performance.now() - openedAt < minCancelTime
      if (opensCamera(source) && isCancelledAtOnce) showError('Permita o uso da câmera nas configurações do celular')
      field.remove()
      resolve(undefined)
    }
    field.click()
  })
}

const opensCamera = (source: FileSource) => source === 'photo' || source === 'video'

function createFileField(source: FileSource) {
  const field = document.createElement('input')
  field.type = 'file'
  field.hidden = true
  if (source === 'photo' || source === 'pictures') field.accept = 'image/*' // a new photo, or pictures from the gallery
  if (source === 'video') field.accept = 'video/*'
  // shows the camera at the back of the phone instead of the list of files
  if (opensCamera(source)) field.capture = 'environment'
  return field
}
