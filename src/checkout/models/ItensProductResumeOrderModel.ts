import { Data } from '#/appConfig/Data'
import { GuaranteesModel } from '#/core/models/GuaranteesModel'
import { MarketplaceModel } from '#/core/models/MarketplaceModel'
import { read } from '#/core/models/read'
import { Environment } from '#/core/settings'

export type ItensProductResumeOrderModel = ReturnType<typeof ItensProductResumeOrderModel.fromJson>

/** A product in one delivery of the cart. If its units come in several deliveries, each delivery lists a part of them. */
export const ItensProductResumeOrderModel = {
  fromJson(json: unknown) {
    const { requiredInteger, integer, text, code, decimal, flag, list, object } = read(json)
    const picture = text('urlImage1')
    const hashPpl = code('hashPpl') || null
    // despite its name, `bitAtivoPpl` means that the exclusive price is no longer valid
    const isOfferValid = flag('precoPorLink', !!hashPpl) && !flag('bitExpiradoPpl') && !flag('bitAtivoPpl')
    const isOfferSoldOut = decimal('estoquePermitidoVendaPpl', Infinity) <= 0
    const exclusiveStock = isOfferValid ? decimal('estoquePermitidoVendaPpl') : 0
    return {
      productId: requiredInteger('idProduct'),
      quantity: integer('quantity', 1),
      /** 0 if the customer hasn't chosen an extended warranty. */
      warrantyId: integer('idWarranty'),
      warrantyPeriod: integer('periodoGarantia'),
      idSku: integer('idSku', null),
      title: text('nameSku'),
      reference: code('model'),
      freeShipping: text('freteGratis', null),
      /** The code of an exclusive price: a special price for customers who open the product with this code. */
      hashPpl,
      /** False once the offer has ended, although the service may still send its code. */
      hasExclusivePrice: !!hashPpl && isOfferValid && !isOfferSoldOut,
      image: picture && `${Environment.imageHost}/256/${picture}`,
      sector: text('descricaoSetor', null),
      category: text('categoryDescript', null),
      subCategory: text('subcategoryDescript', null),
      brand: text('nameManufacturer', null),
      /** The price of one unit by PIX or billet. If the service sends none, the same as `sellingPrice`. */
      value: decimal('precoAVista') || decimal('precoAPrazo'),
      listPrice: decimal('listPrice'),
      /** The whole price of one unit if the customer pays in instalments. */
      sellingPrice: decimal('precoAPrazo'),
      /** How many units the customer may buy. An exclusive price, for which the customer needs a link, may have its own limit. */
      stockAllowedSale: exclusiveStock > 0 ? exclusiveStock : decimal('estoquePermitidoVenda'),
      zunoDelivery: Data.genericConfig.habilitaEntregaZuno && flag('isZunousDeliveryEligible'),
      exceptionFreeShipping: flag('excecaoFreteGratis'),
      /** True for a kit. The app then shows a message that the parts of the kit may arrive on different days. */
      displaysShippingMessage: flag('exibeMensagemDeFrete'),
      guarantees: list('garantias', GuaranteesModel.fromJson),
      marketplace: object('mktplaceIn', MarketplaceModel.fromJson) ?? null,
    }
  },
}
