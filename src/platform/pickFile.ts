/** What the phone offers: its camera for a photo or a film, its pictures, or all files that lie on it. */
export type FileSource = 'photo' | 'video' | 'pictures' | 'files'

/** Lets the customer take or choose a file; none when they think better of it. Call it in the tap itself. */
export function pickFile(source: FileSource) {
  const field = document.createElement('input')
  field.type = 'file'
  field.hidden = true
  if (source !== 'files') field.accept = source === 'video' ? 'video/*' : 'image/*'
  if (source === 'photo' || source === 'video') field.capture = 'environment'
  // Safari forgets a field that stands in no document
  document.body.append(field)
  return new Promise<File | undefined>(resolve => {
    const end = () => {
      field.remove()
      resolve(field.files?.[0])
    }
    field.onchange = end
    field.oncancel = end
    field.click()
  })
}
