/*
 * Answers read requests about one catalogue product: its full detail, a shorter form, similar
 * products and products bought together with it. Each handler looks the product up by the number
 * in the path and hands it to a `to…Json` function, which renames the catalogue's fields to the
 * keys sent as JSON. The detail also takes its prices from `getOffer`, which depends on the
 * quantity and the price code. The handlers keep no state between requests.
 */
import { Hono } from 'hono'
import { type CatalogueProduct, findProduct } from '../catalogue'
import { formatDayAndTime } from '../clock'
import { findByPriceCode, getOffer } from './offers'

/**
 * The pattern in each path admits digits only, so `Number` can't return NaN for the code. The
 * handlers may use the `to…Json` constants declared further down, because they run on a request,
 * after the whole module has been evaluated.
 */
export const productDetail = new Hono()
  .get('/produto/:code{[0-9]+}', c => {
    const { qtd, ppl } = c.req.query()
    // A price code that finds a product wins over the code in the path. With no price code, or one
    // that finds nothing, the path decides.
    const product = (ppl && findByPriceCode(ppl)) || findProduct(Number(c.req.param('code')))
    // A product that is gone gets the same answer as an unknown code. A discontinued one passes,
    // because its page can still show a substitute.
    if (!product || product.availability === 'gone') return c.json({ message: 'Produto não encontrado' }, 404)
    // A missing, unreadable or zero `qtd` counts as one piece, as NaN and 0 are both falsy; "3"
    // gives 3.
    return c.json({ results: toDetailJson(product, Number(qtd) || 1, ppl) })
  })

  .get('/produto/:code{[0-9]+}/indisponivel', c => {
    const product = findProduct(Number(c.req.param('code')))
    // Availability isn't tested here, so a product that the detail route answers with 404 still
    // gets a result.
    return product ? c.json({ results: toUnavailableJson(product) }) : c.notFound()
  })

  .get('/produto/:code{[0-9]+}/subcategoria/:subCategory/similares', c => {
    // An unknown code leads to an empty list with status 200, not to a 404.
    const codes = findProduct(Number(c.req.param('code')))?.similar ?? []
    // The list is cut before the lookup. Each code left must exist in the catalogue, as
    // `toSimilarJson` would throw on undefined.
    return c.json({ results: codes.slice(0, Number(c.req.query('qtd'))).map(code => toSimilarJson(findProduct(code)!)) })
  })

  .get('/produto/:code{[0-9]+}/comprejunto/v2', c => {
    const codes = findProduct(Number(c.req.param('code')))?.buyTogether ?? []
    return c.json({ results: codes.map(code => toCompanionJson(findProduct(code)!)) })
  })

/**
 * Joins the offer's prices with the catalogue's fixed data. The points are the cash price rounded
 * down, so 199.90 gives 199, and a voltage such as "220V" becomes "220 V".
 */
function toDetailJson(product: CatalogueProduct, quantity: number, priceCode?: string) {
  const { rating, category, subCategory, exclusivePrice } = product
  // `isExclusive` may only be true if the product has an `exclusivePrice`, because the permitted
  // quantity is then read from it without a check.
  const { isExclusive, ends, cashPrice, price, installments, longest } = getOffer(product, quantity, priceCode)
  const isOutOfLine = product.availability === 'discontinued'
  // Undefined if the product names no substitute or the catalogue doesn't have it. The key
  // `foraDeLinhaSimilar` then disappears from the JSON, as it does for products that aren't
  // discontinued.
  const substitute = product.substitute ? findProduct(product.substitute) : undefined
  return {
    id: product.code,
    idSku: product.sku,
    categoria: { codigo: category.id, descricaoAbreviada: category.name, slug: category.slug },
    subCategoria: { codigo: subCategory.id, descricaoAbreviada: subCategory.name, slug: subCategory.slug },
    nome: product.name,
    nomeMarca: product.brand.name,
    fichaTecnica: product.description,
    referencia: product.reference,
    slug: product.slug,
    imagens: product.pictures.map(url => ({ url })),
    urlImagemSelo: product.seal,
    precoBoleto: cashPrice,
    precoTabela: product.oldPrice || product.price,
    precoVenda: price,
    descontoPromocao: product.discount,
    descontoPromocaoDiferenca: String(product.saved),
    mostraPrecoDe: product.discount > 0,
    porcentagem: product.cashDiscount,
    bitPMA: product.isPma,
    qtdeParcelas: longest.count,
    valorParcela: longest.value,
    parcelas: installments.map(plan => ({
      quantidadeParcelas: plan.count,
      valorParcela: plan.value,
      valorTotal: plan.total,
      valorDescontoParcela: plan.discount,
      valorJurosParcela: plan.interest,
      porcentagemJurosParcela: plan.interestRate,
      exibirDetalhesParcela: plan.interestFree,
    })),
    descontos: product.discountBands.map(band => ({
      qtdeInicio: band.from,
      qtdeFim: band.to,
      precoAVista: band.cashPrice,
      percentualDesconto: band.percent,
    })),
    precoPorLink: priceCode
      ? {
          ativo: isExclusive,
          msgError: isExclusive ? undefined : 'Este preço exclusivo não está mais disponível.',
          bitOutlet: !!exclusivePrice?.outlet,
          precoSite: product.cashPrice,
          validade: exclusivePrice && formatDayAndTime(ends),
          limiteCompra: exclusivePrice?.purchaseLimit,
          quantidadeDisponivel: exclusivePrice?.available,
          porcentagemDesconto: exclusivePrice?.percent,
          precoVenda: price,
          bitPma: product.isPma,
        }
      : undefined,
    pontosAVista: Math.floor(cashPrice),
    estoque: product.stock,
    estoquePermitidoVenda: isExclusive ? exclusivePrice!.purchaseLimit : product.saleLimit,
    foraDeLinha: isOutOfLine,
    foraDeLinhaSimilar: isOutOfLine && substitute ? toSubstituteJson(substitute) : undefined,
    tensao: product.voltages.map(({ code, voltage }) => ({ id: code, tensao: voltage.replace(/V$/, ' V') })),
    garantias: product.warranties.map(warranty => ({
      idGarantia: warranty.id,
      periodo: warranty.months,
      descricaoGarantia: warranty.description,
      valorGarantia: warranty.price,
      valorGarantiaParcelado: warranty.installmentPrice,
      selecionada: false,
    })),
    elegivelBNDES: product.eligibleBndes,
    freteGratis: product.freeShippingText,
    entregaZuno: product.expressDelivery,
    mktplaceIn: toSellerJson(product),
    avaliacaoQtde: rating.average,
    avaliacaoTotal: rating.count,
    avaliacaoVideo: rating.withVideo,
  }
}

/**
 * A product without a seller passes its empty value on, so that no field is read from it.
 */
const toSellerJson = ({ seller }: CatalogueProduct) =>
  seller && { idSeller: String(seller.id), companyName: seller.name, urlSeller: seller.slug }

/**
 * Sends the rating's average and count as text, while `toDetailJson` passes them on unconverted.
 */
const toUnavailableJson = (product: CatalogueProduct) => ({
  id: product.code,
  idSku: product.sku,
  codSubCategoria: product.subCategory.id,
  nome: product.name,
  nomeMarca: product.brand.name,
  avaliacaoQtde: String(product.rating.average),
  avaliacaoTotal: String(product.rating.count),
  mktplaceIn: toSellerJson(product),
  imagens: product.pictures.map(url => ({ url })),
})

/**
 * Spread into both similar and substitute products, so a changed key here reaches both answers.
 */
const toCategoryJson = ({ category, subCategory, brand }: CatalogueProduct) => ({
  categoria: { categoriaNome: category.name },
  subCategoria: { categoriaNome: subCategory.name },
  nomeMarca: brand.name,
})

/**
 * Prices and installments come straight from the catalogue and not from `getOffer`, so neither a
 * quantity nor a price code affects them.
 */
const toSimilarJson = (product: CatalogueProduct) => ({
  id: String(product.code),
  nome: product.name,
  reference: product.reference,
  imagem1: product.pictures[0],
  precoBoleto: product.cashPrice,
  qtdeParcelas: product.installmentCount,
  valorParcela: product.installmentValue,
  pontosAVista: product.points,
  estoque: product.stock,
  price: product.price,
  ...toCategoryJson(product),
})

/** The product that replaces a discontinued one. It has the same fields as a similar product, but other keys. */
const toSubstituteJson = (product: CatalogueProduct) => ({
  codProduto: String(product.code),
  nomeProduto: product.name,
  model: product.reference,
  foto: product.pictures[0],
  precoVista: product.cashPrice,
  qtdeParcela: product.installmentCount,
  valorParcela: product.installmentValue,
  pontos: product.points,
  estoque: product.stock,
  price: product.price,
  ...toCategoryJson(product),
})

/**
 * Keeps the code as it is in `id`, whereas `toSimilarJson` turns it into text.
 */
const toCompanionJson = (product: CatalogueProduct) => ({
  id: product.code,
  nomeSku: product.name,
  categoria: { nome: product.category.name },
  precoBoleto: product.cashPrice,
  imagem1: product.pictures[0],
})
