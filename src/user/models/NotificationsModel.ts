import { toHttpsPictureUrl } from '#/core/models/pictureUrls'
import { read } from '#/core/models/read'

export type NotificationsModel = ReturnType<typeof NotificationsModel.fromJson>

export const NotificationsModel = {
  fromJson(json: unknown) {
    const { requiredCode, text, code, flag } = read(json)
    return {
      // leaves a message without an id out of the list, because the customer couldn't delete it
      id: requiredCode('_id'),
      title: text('title'),
      message: text('message'),
      readed: flag('readed'),
      imgProduct: toHttpsPictureUrl(text('imgProduct')),
      createdAt: text('createdAt'),
      idProduct: code('idProduct'),
      link: text('link'),
    }
  },
}
