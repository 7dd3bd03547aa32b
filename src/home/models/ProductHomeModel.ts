import { Data } from '#/appConfig/Data'
import { read, readList } from '#/core/models/read'
import { Environment } from '#/core/settings'

export type ProductHomeModel = ReturnType<typeof ProductHomeModel.fromJson>

/** A product on one of the home's shelves. */
export const ProductHomeModel = {
  fromJson(json: unknown) {
    const { integer, decimal, text, flag, has } = read(json)
    const known = (...keys: [string, string]) => keys.find(has) ?? keys[0]
    const picture = text(known('imagem1', 'foto1'))
    return {
      codProduto: integer('codProduto'),
      name: text(known('nome', 'produto')),
      image: picture && `${Environment.imageHost}/IMAGENS/${picture}`,
      /** Where a tap is reported; none for what the store chose itself. */
      trackingUrl: text('trackingUrl', null),
      /** By PIX or billet, if it has such a price. */
      billetPrice: decimal(known('precoBoleto', 'billetPrice')) || decimal('preco'),
      preco: decimal('preco'),
      precoDe: decimal('precoDe'),
      installmentPaymentQuantity: integer(known('installmentPaymentQuantity', 'qtdeParcelas'), 1),
      installmentPaymentValue: decimal(known('installmentPaymentValue', 'valorParcela')),
      descontoPromocao: decimal('descontoPromocao'),
      pontosAVista: integer('pontosAVista'),
      estoque: decimal('estoque'),
      bitFreteGratis: flag('bitFreteGratis'),
      bitFreteGratisSulSudeste: flag('bitFreteGratisSulSudeste'),
      /** The cash price holds for instalments too. */
      bitPMA: flag('bitPMA'),
      entregaZuno: flag('entregaZuno') && Data.genericConfig.habilitaEntregaZuno,
    }
  },

  listFromJson: (list: unknown[]) => filterUniqueProducts(readList(list, ProductHomeModel.fromJson)),
}

/** Without repeats, and without products that have no code: nobody could open them. */
export function filterUniqueProducts<Product extends { codProduto: number }>(products: Product[]) {
  const codes = new Set([0])
  return products.filter(({ codProduto }) => codes.size < codes.add(codProduto).size)
}
