import { Environment } from '#/core/settings'
import { read } from './read'

/** Returns the address of a photo in full size, or an empty text if `file` is empty. */
export const buildPictureUrl = (file: string) => file && `${Environment.imageHost}/IMAGENS/${file}`

/** Returns the addresses of a product's photos. Leaves out placeholders, whose file names contain "ilustrativa". */
export const buildPictureUrls = (files: string[]) =>
  files.filter(file => file && !file.includes('ilustrativa')).map(buildPictureUrl)

export const readPictureFileName = (json: unknown) => read(json).text('url')
