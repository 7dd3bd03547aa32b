import { read } from '#/core/models/read'
import { Environment } from '#/core/settings'

export type AutoAtendimentoProduto = ReturnType<typeof AutoAtendimentoProduto.fromDocument>

/** A product of a delivery that a customer may need help with. */
export const AutoAtendimentoProduto = {
  fromDocument(json: unknown) {
    const { code, text, integer, decimal, flag } = read(json)
    const picture = text('foto').replace(/^\//, '')
    return {
      code: code('codProduto'),
      name: text('nomeProduto'),
      picture: picture && `${Environment.imageHost}/IMAGENS/${picture}`,
      /** How many units are in the delivery. */
      quantity: integer('quantidade'),
      /** How many units the customer needs help with. 0 until they choose. */
      chosenQuantity: 0,
      price: decimal('preco'),
      hasTechnicalAssistance: flag('assistenciaTecnica'),
    }
  },
}
