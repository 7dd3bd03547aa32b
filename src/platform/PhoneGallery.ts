import { registerPlugin } from '@capacitor/core'

/** The plugin in `PhoneGallery.java`. `data` is a PNG in base64. */
export const PhoneGallery = registerPlugin<{ savePicture: (picture: { name: string; data: string }) => Promise<void> }>(
  'PhoneGallery',
)
