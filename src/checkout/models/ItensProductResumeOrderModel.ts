import { Data } from '#/appConfig/Data'
import { GuaranteesModel } from '#/core/models/GuaranteesModel'
import { MarketplaceModel } from '#/core/models/MarketplaceModel'
import { read, required } from '#/core/models/read'
import { Environment } from '#/core/settings'

export type ItensProductResumeOrderModel = ReturnType<typeof ItensProductResumeOrderModel.fromJson>

/** A product in the cart as the server counts it. */
export const ItensProductResumeOrderModel = {
  fromJson(json: unknown) {
    const { integer, text, code, decimal, flag, list, object } = read(json)
    const picture = text('urlImage1')
    const isExclusive = flag('precoPorLink') && !flag('bitExpiradoPpl') && !flag('bitAtivoPpl')
    const exclusiveStock = isExclusive ? decimal('estoquePermitidoVendaPpl') : 0
    return {
      productId: required(integer('idProduct', null)),
      quantity: integer('quantity', 1),
      /** 0 without an extended warranty. */
      warrantyId: integer('idWarranty'),
      warrantyPeriod: integer('periodoGarantia'),
      idSku: integer('idSku', null),
      title: text('nameSku'),
      reference: code('model'),
      freeShipping: text('freteGratis', null),
      /** Code of an exclusive price. */
      hashPpl: code('hashPpl') || null,
      image: picture && `${Environment.imageHost}/256/${picture}`,
      sector: text('descricaoSetor', null),
      category: text('categoryDescript', null),
      subCategory: text('subcategoryDescript', null),
      brand: text('nameManufacturer', null),
      /** One unit in cash, if it has such a price. */
      value: decimal('precoAVista') || decimal('precoAPrazo'),
      listPrice: decimal('listPrice'),
      /** One unit in instalments. */
      sellingPrice: decimal('precoAPrazo'),
      /** Most units that the customer may buy: at an exclusive price as long as it holds. */
      stockAllowedSale: exclusiveStock > 0 ? exclusiveStock : decimal('estoquePermitidoVenda'),
      zunoDelivery: Data.genericConfig.habilitaEntregaZuno && flag('isZunousDeliveryEligible'),
      exceptionFreeShipping: flag('excecaoFreteGratis'),
      displaysShippingMessage: flag('exibeMensagemDeFrete'),
      guarantees: list('garantias', GuaranteesModel.fromJson),
      marketplace: object('mktplaceIn', MarketplaceModel.fromJson) ?? null,
    }
  },
}
