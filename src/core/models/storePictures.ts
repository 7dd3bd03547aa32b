import { Environment } from '#/core/settings'
import { read } from './read'

/** A picture in its full size; empty without a file. */
export const storePicture = (file: string) => file && `${Environment.imageHost}/IMAGENS/${file}`

/** The photos of a product, without those that only stand for one. */
export const storePictures = (files: string[]) => files.filter(file => file && !file.includes('ilustrativa')).map(storePicture)

export const pictureFile = (json: unknown) => read(json).text('url')
