import { read, required } from '#/core/models/read'
import { Environment } from '#/core/settings'

export type BusinessGroup = ReturnType<typeof BusinessGroup.fromJson>

/** A kind of business that a customer may set up. */
export const BusinessGroup = {
  fromJson(json: unknown) {
    const { integer, text } = read(json)
    return {
      id: required(integer('id', null)),
      name: text('nome'),
      description: text('descricao'),
      icon: kitPictureUrl(text('icone')),
      longDescription: text('longadescricao'),
      picture: kitPictureUrl(text('foto')),
      /** Behind the names of its kits. */
      kitsPicture: kitPictureUrl(text('fotolistas')),
    }
  },
}

export type BusinessKit = ReturnType<typeof BusinessKit.fromJson>

/** A ready-made shopping list. */
export const BusinessKit = {
  fromJson(json: unknown) {
    const { integer, text } = read(json)
    return { code: required(integer('codLista', null)), name: text('nomeLista') }
  },
}

/** Empty without a file. */
export const kitPictureUrl = (file: string) => file && `${Environment.imageHost}/monte-seu-negocio/${file}`
