/*
 * Turns a banner's raw JSON into a title, an image address and a link.
 */
import { read } from '#/core/models/read'
import { Environment } from '#/core/settings'

export type BannerModel = ReturnType<typeof BannerModel.fromJson>

export const BannerModel = {
  fromJson(json: unknown) {
    const { text } = read(json)
    const picture = text('image').replace(/^\//, '') // only some paths begin with a slash
    // Without a picture, `image` stays empty instead of becoming the bare host.
    return {
      title: text('textAlt') || text('title'),
      image: picture && `${Environment.imageHost}/${picture}`,
      link: text('link'),
    }
  },
}
