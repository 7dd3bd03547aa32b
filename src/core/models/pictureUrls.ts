import { Environment } from '#/core/settings'
import { read } from './read'

/** Returns the address of a photo in full size, or an empty text if `file` is empty. */
export const buildPictureUrl = (file: string) => file && `${Environment.imageHost}/IMAGENS/${file}`

/** Returns the addresses of a product's photos. Leaves out placeholders, whose file names contain "ilustrativa". */
export const buildPictureUrls = (files: string[]) =>
  files.filter(file => file && !file.includes('ilustrativa')).map(buildPictureUrl)

/**
 * Returns the address of a picture with "https://" in place of "http://" or "//", because the installed app loads pictures only
 * over https. An address on the app's own server stays unchanged, because during development that server has no https.
 */
export const toHttpsPictureUrl = (address: string) =>
  address.replace(/^(?:http:)?\/\/([^/]+)/i, (own, host) => (host === location.host ? own : `https://${host}`))

export const readPictureFileName = (json: unknown) => read(json).text('url')
