import { Data } from '#/appConfig/Data'
import { read, readUsableEntries } from '#/core/models/read'
import { Environment } from '#/core/settings'

export type ProductHomeModel = ReturnType<typeof ProductHomeModel.fromJson>

export const ProductHomeModel = {
  fromJson(json: unknown) {
    const { integer, decimal, text, flag, has } = read(json)
    /** Some fields have two possible names. Returns the one that this record uses. */
    const findKey = (...keys: [string, string]) => keys.find(has) ?? keys[0]
    const picture = text(findKey('imagem1', 'foto1'))
    return {
      codProduto: integer('codProduto'),
      name: text(findKey('nome', 'produto')),
      image: picture && `${Environment.imageHost}/IMAGENS/${picture}`,
      /** The address to which a tap must be reported. Null if the product isn't a recommendation. */
      trackingUrl: text('trackingUrl', null),
      /** The price for Pix or a payment slip (boleto), or else the normal price. */
      billetPrice: decimal(findKey('precoBoleto', 'billetPrice')) || decimal('preco'),
      preco: decimal('preco'),
      precoDe: decimal('precoDe'),
      installmentPaymentQuantity: integer(findKey('installmentPaymentQuantity', 'qtdeParcelas'), 1),
      installmentPaymentValue: decimal(findKey('installmentPaymentValue', 'valorParcela')),
      descontoPromocao: decimal('descontoPromocao'),
      pontosAVista: integer('pontosAVista'),
      estoque: decimal('estoque'),
      bitFreteGratis: flag('bitFreteGratis'),
      bitFreteGratisSulSudeste: flag('bitFreteGratisSulSudeste'),
      /** True if the cash price is also valid for instalments. */
      bitPMA: flag('bitPMA'),
      entregaZuno: flag('entregaZuno') && Data.genericConfig.habilitaEntregaZuno,
    }
  },

  listFromJson: (list: unknown[]) => filterUniqueOpenableProducts(readUsableEntries(list, ProductHomeModel.fromJson)),
}

/** Removes repeated products, and those without a code, which have no page. */
export function filterUniqueOpenableProducts<Product extends { codProduto: number }>(products: Product[]) {
  const codes = new Set<number>()
  return products.filter(({ codProduto }) => {
    const canBeOpened = codProduto !== 0
    const isRepeated = codes.has(codProduto)
    codes.add(codProduto)
    return canBeOpened && !isRepeated
  })
}
