import { Data } from '#/appConfig/Data'
import { GuaranteesModel } from '#/core/models/GuaranteesModel'
import { findLongestInterestFreePlan, InstallmentsModel } from '#/core/models/InstallmentsModel'
import { MarketplaceModel } from '#/core/models/MarketplaceModel'
import { buildPictureUrls, readPictureFileName, toHttpsPictureUrl } from '#/core/models/pictureUrls'
import { read } from '#/core/models/read'
import { VoltageModel } from '#/core/models/VoltageModel'
import { DiscountBandModel } from './DiscountBandModel'
import { PplModel } from './PplModel'
import { SimilarProductModel } from './SimilarProductModel'

export type ProductDetailModel = ReturnType<typeof ProductDetailModel.fromJson>

/** A product as its page shows it. Its prices are per unit, and depend on the quantity that was requested. */
export const ProductDetailModel = {
  fromJson(json: unknown) {
    const { requiredInteger, integer, decimal, text, flag, list, object, has } = read(json)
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
      productId: requiredInteger('id'),
      idSku: requiredInteger('idSku'),
      categoryId: category?.id ?? 0,
      categoryName: category?.name ?? '',
      subCategoryId: subCategory?.id ?? 0,
      subCategoryName: subCategory?.name ?? '',
      title: text('nome'),
      nameBrand: text('nomeMarca'),
      /** HTML that may come from sellers. Show it only with `SafeHtml`. */
      description: text(has('fichaTecnica') ? 'fichaTecnica' : 'nome'),
      reference: text('referencia'),
      slug: text('slug'),
      images: buildPictureUrls(list('imagens', readPictureFileName)),
      /** The web address of a small picture, a seal that the gallery shows over the last photo. */
      urlImageSelo: toHttpsPictureUrl(text('urlImagemSelo')),

      /** The cash price, or the total price in instalments if there is no cash price. */
      value: cashPrice || interestFreeSalePrice,
      listPrice: decimal('precoTabela'),
      /** The total price when the product is paid in instalments. */
      sellingPrice,
      /** How much the customer saves compared with the list price. */
      priceSaved: decimal('descontoPromocaoDiferenca'),
      /** The same saving in per cent. */
      discountPromotion: decimal('descontoPromocao'),
      /** True if the page shows the list price ("DE: …") even for a saving below 5 %. Doesn't apply to discontinued products. */
      showPriceOf: flag('mostraPrecoDe'),
      /** The discount for paying in cash, in per cent. */
      percentage: cashPrice ? decimal('porcentagem') : 0,
      /** True if the product costs the same in interest-free instalments as in cash. */
      isPma: flag('bitPMA'),
      installmentAmount,
      installmentPaymentQuantity,
      installments,
      /** These three describe the longest interest-free instalment plan or, if there is none, the product's usual plan. */
      interestFreeInstallmentPaymentQuantity: interestFree?.quantidadeParcelas ?? installmentPaymentQuantity,
      interestFreeInstallmentAmount: interestFree?.valorParcela ?? installmentAmount,
      interestFreeSalePrice,
      discounts: list('descontos', DiscountBandModel.fromJson),
      ppl: object('precoPorLink', PplModel.fromJson) ?? PplModel.fromJson({}),
      /** The loyalty points that the customer gets for buying one unit. */
      points: integer('pontosAVista'),

      stock: decimal('estoque'),
      /** How many units one customer may buy. */
      stockAllowedSale: decimal('estoquePermitidoVenda'),
      outOfLine,
      voltages: VoltageModel.shortenNamesIfUnique(list('tensao', VoltageModel.fromJson)),
      guarantees: list('garantias', GuaranteesModel.fromJson),
      eligibleBndes: flag('elegivelBNDES'),
      /** Says where the delivery is free, such as "FRETE GRÁTIS - SUL E SUDESTE". Empty if it is free nowhere. */
      freeShipping: text('freteGratis'),
      expressDelivery: flag('entregaZuno') && Data.genericConfig.habilitaEntregaZuno,
      /** The company that sells the product. Undefined if the store itself sells it. */
      marketplace: object('mktplaceIn', MarketplaceModel.fromJson),

      /** Despite its name, the average rating, from 0 to 5. */
      amountOfEvaluation: decimal('avaliacaoQtde'),
      totalRating: decimal('avaliacaoTotal'),
      /** The number of ratings with a video. */
      reviewVideo: decimal('avaliacaoVideo'),

      /** The alternative that the page shows first if this product can't be bought. */
      outOfLineSimilar: object('foraDeLinhaSimilar', similar =>
        SimilarProductModel.fromJson(similar, { isReplacement: outOfLine }),
      ),
      /** More alternatives, which the page shows below the first one, `outOfLineSimilar`. Undefined until they are loaded. */
      similarProducts: undefined as SimilarProductModel[] | undefined,
      isCheckedBuyTogether: false,

      get priceOf() {
        return this.priceSaved
      },

      // The stock may be a fraction. Below 1, the product can't be bought, but it counts as sold out only at 0.
      get isInStock() {
        return this.stock >= 1
      },
      get isSoldOut() {
        return this.stock <= 0
      },
    }
  },
}

function parseCategory(json: unknown) {
  const { requiredInteger, text } = read(json)
  return { id: requiredInteger('codigo'), name: text('descricaoAbreviada') }
}
