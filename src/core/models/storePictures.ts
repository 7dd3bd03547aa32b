import { Environment } from '#/core/settings'
import { read } from './read'

/** A picture in its full size; empty without a file. */
export const storePictureUrl = (file: string) => file && `${Environment.imageHost}/IMAGENS/${file}`

/** The photos of a product, without those that only stand for one. */
export const storePictureUrls = (files: string[]) =>
  files.filter(file => file && !file.includes('ilustrativa')).map(storePictureUrl)

export const readPictureFile = (json: unknown) => read(json).text('url')
