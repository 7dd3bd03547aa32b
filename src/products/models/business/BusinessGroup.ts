import { read } from '#/core/models/read'
import { Environment } from '#/core/settings'

export type BusinessGroup = ReturnType<typeof BusinessGroup.fromJson>

/** A kind of business that a customer may start. The store offers kits for it. */
export const BusinessGroup = {
  fromJson(json: unknown) {
    const { requiredInteger, text } = read(json)
    return {
      id: requiredInteger('id'),
      name: text('nome'),
      description: text('descricao'),
      icon: kitPictureUrl(text('icone')),
      longDescription: text('longadescricao'),
      picture: kitPictureUrl(text('foto')),
      /** The picture behind the names of the kits. */
      kitsPicture: kitPictureUrl(text('fotolistas')),
    }
  },
}

export const kitPictureUrl = (file: string) => file && `${Environment.imageHost}/monte-seu-negocio/${file}`
