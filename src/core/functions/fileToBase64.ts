/** Returns a file as Base64. `btoa(String.fromCharCode(...bytes))` would fail with a photo, because it has too many bytes. */
export const fileToBase64 = (file: Blob) =>
  new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => {
      const dataUrl = String(reader.result) // "data:image/png;base64,iVBORw0KGgo…"
      resolve(dataUrl.replace(/^[^,]*,/, ''))
    }
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(file)
  })
