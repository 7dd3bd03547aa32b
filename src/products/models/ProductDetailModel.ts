import { Data } from '#/appConfig/Data'
import { GuaranteesModel } from '#/core/models/GuaranteesModel'
import { findLongestInterestFreePlan, InstallmentsModel } from '#/core/models/InstallmentsModel'
import { MarketplaceModel } from '#/core/models/MarketplaceModel'
import { read, required } from '#/core/models/read'
import { readPictureFile, storePictureUrls } from '#/core/models/storePictures'
import { VoltageModel } from '#/core/models/VoltageModel'
import { DiscountBandModel } from './DiscountBandModel'
import { PplModel } from './PplModel'
import { SimilarProductModel } from './SimilarProductModel'

export type ProductDetailModel = ReturnType<typeof ProductDetailModel.fromJson>

/** A product as its page shows it, priced for one quantity. */
export const ProductDetailModel = {
  fromJson(json: unknown) {
    const { integer, decimal, text, flag, list, object, has } = read(json)
    const category = object('categoria', parseCategory)
    const subCategory = object('subCategoria', parseCategory)
    const sellingPrice = decimal('precoVenda')
    const installmentAmount = decimal('valorParcela')
    const installmentPaymentQuantity = integer('qtdeParcelas', 1)
    const installments = list('parcelas', InstallmentsModel.fromJson)
    const interestFree = findLongestInterestFreePlan(installments)
    const outOfLine = flag('foraDeLinha')
    const cashPrice = decimal(has('precoBoleto') ? 'precoBoleto' : 'preco')
    const interestFreeSalePrice = interestFree?.valorTotal ?? sellingPrice
    return {
      productId: required(integer('id', null)),
      idSku: required(integer('idSku', null)),
      categoryId: category?.id ?? 0,
      categoryName: category?.name ?? '',
      subCategoryId: subCategory?.id ?? 0,
      subCategoryName: subCategory?.name ?? '',
      title: text('nome'),
      nameBrand: text('nomeMarca'),
      /** HTML, partly written by others: never to be shown as it comes. */
      description: text(has('fichaTecnica') ? 'fichaTecnica' : 'nome'),
      reference: text('referencia'),
      slug: text('slug'),
      images: storePictureUrls(list('imagens', readPictureFile)),
      /** A seal laid over the gallery. */
      urlImageSelo: text('urlImagemSelo', null),

      /** The cash price; where there is none any more it is that in instalments. */
      value: cashPrice || interestFreeSalePrice,
      listPrice: decimal('precoTabela'),
      /** The price in instalments. */
      sellingPrice,
      /** What is saved against the list price, in money and in per cent. */
      priceSaved: decimal('descontoPromocaoDiferenca'),
      discountPromotion: decimal('descontoPromocao'),
      showPriceOf: flag('mostraPrecoDe'),
      /** Per cent off for cash. */
      percentage: cashPrice && decimal('porcentagem'),
      /** The cash price holds for the interest-free instalments too. */
      isPma: flag('bitPMA'),
      installmentAmount,
      installmentPaymentQuantity,
      installments,
      /** The longest plan without interest. */
      interestFreeInstallmentPaymentQuantity: interestFree?.quantidadeParcelas ?? installmentPaymentQuantity,
      interestFreeInstallmentAmount: interestFree?.valorParcela ?? installmentAmount,
      interestFreeSalePrice,
      discounts: list('descontos', DiscountBandModel.fromJson),
      ppl: object('precoPorLink', PplModel.fromJson) ?? PplModel.fromJson({}),
      /** Loyalty points for one unit; the product page makes it those of the chosen quantity. */
      points: integer('pontosAVista'),

      stock: decimal('estoque'),
      /** The most that one customer may buy. */
      stockAllowedSale: decimal('estoquePermitidoVenda'),
      outOfLine,
      voltages: VoltageModel.shortenNames(list('tensao', VoltageModel.fromJson)),
      guarantees: list('garantias', GuaranteesModel.fromJson),
      eligibleBndes: flag('elegivelBNDES'),
      /** Whom and where the delivery is free for; empty when it isn't. */
      freeShipping: text('freteGratis'),
      expressDelivery: flag('entregaZuno') && Data.genericConfig.habilitaEntregaZuno,
      /** None for what the store itself sells. */
      marketplace: object('mktplaceIn', MarketplaceModel.fromJson),

      /** The average, 0 to 5. */
      amountOfEvaluation: decimal('avaliacaoQtde'),
      totalRating: decimal('avaliacaoTotal'),
      reviewVideo: decimal('avaliacaoVideo'),

      /** What the page offers in place of a product that can't be had: one above all, then the others. */
      outOfLineSimilar: object('foraDeLinhaSimilar', similar => SimilarProductModel.fromJson(similar, outOfLine)),
      /** Asked for once the product is there. */
      similarProducts: undefined as SimilarProductModel[] | undefined,
      isCheckedBuyTogether: false,

      get priceOf() {
        return this.priceSaved
      },
    }
  },
}

function parseCategory(json: unknown) {
  const { integer, text } = read(json)
  return { id: required(integer('codigo', null)), name: text('descricaoAbreviada') }
}
