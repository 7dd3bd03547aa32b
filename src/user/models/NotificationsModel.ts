import { read } from '#/core/models/read'

export type NotificationsModel = ReturnType<typeof NotificationsModel.fromJson>

export const NotificationsModel = {
  fromJson(json: unknown) {
    const { integer, text, code, flag } = read(json)
    return {
      codCli: integer('codCli', null),
      id: text('_id'),
      title: text('title'),
      message: text('message'),
      readed: flag('readed'),
      imgProduct: text('imgProduct'),
      createdAt: text('createdAt'),
      idProduct: code('idProduct'),
      link: text('link'),
    }
  },
}
