/*
 * Defines example products, each of which shows one state of the shop, such as sold out or an
 * ended price code. A plan ties a state to a fixed code and to the full name of the product that
 * receives it. Whoever builds the catalogue finds the plan by that name in `planByProduct` and
 * runs `prepare`, which first resets the product and then applies the change of the state.
 * `showcases` offers the same plans by state, reduced to code and explanation.
 */
import { unsafeDescription } from './descriptions'
import { buildDiscountBands, roundToShopPrice, setExclusivePrice } from './prices'
import { calculateRating } from './reviews'
import type { CatalogueProduct, Showcase } from './types'
import { sellers } from './vendors'

interface ShowcasePlan extends Showcase {
  /**
   * The key in `showcases`. It must be unique, since a later plan with the same state would
   * replace the earlier one there.
   */
  state: string
  /** The full name of the product that gets the code. */
  product: string
  /** Puts the product into this state. Similar products and companions don't exist yet when it runs. */
  prepare: (product: CatalogueProduct) => void
  /** Replaces the generated description. */
  description?: string
}

/** Removes everything special, so that each showcase shows only its own state. */
function resetToOrdinary(product: CatalogueProduct) {
  // Only these six fields are reset. A state that depends on another one, such as shipping,
  // pictures or rating, has to set it in its own change.
  product.availability = 'sale'
  product.stock = 140
  product.saleLimit = 20
  product.seller = undefined
  product.exclusivePrice = undefined
  product.discountBands = []
}

/**
 * Without a `change`, the product is merely made ordinary. There is no parameter for a
 * description, so the plan that needs one spreads the result and adds it.
 */
const plan = (
  state: string,
  code: number,
  product: string,
  explanation: string,
  change: (product: CatalogueProduct) => void = () => {},
): ShowcasePlan => ({
  state,
  code,
  product,
  explanation,
  // The reset must run first, or it would undo the change: "limited stock" would end up with 140
  // units instead of 3.
  prepare: each => {
    resetToOrdinary(each)
    change(each)
  },
})

/**
 * The product names are keys that must match the catalogue's names exactly, with voltage and
 * brand. After a change on one side only, a lookup in `planByProduct` finds nothing.
 */
const plans: ShowcasePlan[] = [
  plan(
    'in stock',
    1001,
    'Furadeira de Impacto 1/2" 650W com Maleta 110V - Brenork',
    'an ordinary product, bought without obstacles',
  ),
  plan(
    'voltages',
    1002,
    'Furadeira de Impacto 1/2" 650W com Maleta 220V - Brenork',
    'the 220V variant of 1001; each has the other among its voltages',
  ),
  plan('sold out', 1003, 'Esmerilhadeira Angular 4.1/2" 850W 110V - KVO', 'stock 0; the page offers similar products', each => {
    // The availability stays `sale`, which is what tells a sold-out product from a discontinued
    // one.
    each.stock = 0
  }),
  plan(
    'discontinued with substitute',
    1004,
    'Parafusadeira e Furadeira a Bateria 12V 3/8" - Tolma',
    'out of line; 1005 takes its place',
    each => {
      each.availability = 'discontinued'
      each.stock = 0
      // Just a code, so it doesn't matter whether product 1005 has been created yet. It has to
      // follow the code in the plan "substitute" below.
      each.substitute = 1005
    },
  ),
  plan('substitute', 1005, 'Parafusadeira e Furadeira a Bateria 18V 3/8" - Tolma', 'the product that replaces 1004'),
  plan('discontinued without substitute', 1006, 'Morsa de Bancada nº 4 - Bigornal', 'out of line, nothing in its place', each => {
    each.availability = 'discontinued'
    each.stock = 0
  }),
  plan(
    'gone with 4 similar',
    1007,
    'Torno de Bancada 350mm 550W 110V - Vexi',
    'no detail any more; too few similar products for the page of unavailable products',
    each => {
      // The same change as for 1008. What differs is the number of similar products, which can't
      // be set here because they are found later.
      each.availability = 'gone'
      each.stock = 0
    },
  ),
  plan(
    'gone with 5 similar',
    1008,
    'Compressor de Ar 10 Pés 50L 2HP 110V - Compresul',
    'no detail any more; just enough similar products',
    each => {
      each.availability = 'gone'
      each.stock = 0
    },
  ),
  plan('quantity bands', 1009, 'Disco de Corte 4.1/2" Inox - Lixandor', 'cheaper from 6 and from 12 units', each => {
    each.saleLimit = 100
    // Must follow the line above: the bands are built from the sale limit, which would still be 20
    // after the reset.
    each.discountBands = buildDiscountBands(each.cashPrice, each.saleLimit)
  }),
  plan('extended warranty', 1010, 'Lavadora de Alta Pressão 1740 PSI 1600W 110V - Hidrovaz', 'offers 12 and 24 months more'),
  plan(
    'exclusive price running',
    1011,
    'Jogo de Soquetes com Maleta 1/4" e 1/2" 94 Peças - Marteluz',
    'price code TORVALE15 holds',
    each => setExclusivePrice(each, 'TORVALE15', 72),
  ),
  plan('exclusive price ended', 1012, 'Serra Circular 7.1/4" 1500W 110V - Ferranzul', 'price code VENCEU10 has run out', each =>
    setExclusivePrice(each, 'VENCEU10', -24),
  ),
  plan('outlet', 1013, 'Inversora de Solda 160A 110V - Arcomel', 'outlet offer, price code OUTLET30', each =>
    setExclusivePrice(each, 'OUTLET30', 20, { isOutlet: true }),
  ),
  plan('marketplace seller', 1014, 'Luva de Segurança Nitrílica Tam. G - Botinar', 'sold and delivered by another shop', each => {
    // The reset has cleared the seller, which means that the store itself sells the product.
    // Setting one makes it a marketplace product.
    each.seller = sellers[3]
    each.expressDelivery = false
  }),
  plan('express delivery', 1015, 'Martelo Unha 27mm - Marteluz', 'may be delivered the same day', each => {
    each.expressDelivery = true
  }),
  plan('free shipping, national', 1016, 'Caixa de Ferramentas 20" com Bandeja - Armazenor', 'free in the whole country', each => {
    each.freeShipping = 'national'
    each.freeShippingText = 'FRETE GRÁTIS - TODO O BRASIL'
  }),
  plan(
    'free shipping, regional',
    1017,
    'Cortador de Grama 1800W com Recolhedor 110V - Gramavel',
    'free in the south and south-east only; a kit, whose parts may arrive on different days',
    each => {
      each.isKit = true
      each.freeShipping = 'regional'
      each.freeShippingText = 'FRETE GRÁTIS - SUL E SUDESTE'
    },
  ),
  plan('financing', 1018, 'Gerador a Gasolina 7kVA Partida Elétrica - Brenork', 'may be financed (BNDES)', each => {
    each.eligibleBndes = true
  }),
  plan('no picture', 1019, 'Grampo Sargento 6" - Serralvo', 'has no picture at all', each => {
    // An empty list is how the catalogue marks a product without a picture.
    each.pictures = []
  }),
  plan('no rating', 1020, 'Rolo de Pintura Lã 23cm - Pintarol', 'nobody has rated it yet', each => {
    // A count of 0 gives an average of 0 and no videos. The review pages follow, since they take
    // their length from `rating.count`.
    each.rating = calculateRating(each.code, 0)
  }),
  plan('1,200 ratings', 1021, 'Trena Emborrachada 5m - Vexi', 'the best-seller; many pages of ratings', each => {
    // This count also sets the number of reviews: 1200 make 120 pages of 10.
    each.rating = calculateRating(each.code, 1200)
    each.sold = 48_200
  }),
  plan('limited stock', 1022, 'Nível a Laser 5 Linhas Verde 20m - Prumeta', 'three left', each => {
    each.stock = 3
    // Lowered together with the stock, as the limit of 20 from the reset would allow more units
    // than there are.
    each.saleLimit = 3
  }),
  plan(
    'PMA',
    1023,
    'Macaco Hidráulico Jacaré 2 t - Rodalem',
    'the cash price holds for instalments without interest too',
    each => {
      each.isPma = true
    },
  ),
  {
    ...plan(
      'unsafe description',
      1024,
      'Refletor LED 50W Bivolt - Lumibrax',
      'its description carries a script, event handlers and a layer over the page',
    ),
    description: unsafeDescription,
  },
  plan('small price', 1025, 'Lixa Grão 120 - Lixandor', 'too cheap for instalments', each => {
    // Replaces the cash price alone; the change doesn't touch `price` or the instalment fields.
    each.cashPrice = roundToShopPrice(2)
  }),
  plan(
    'cash price on a card',
    1026,
    'Esmerilhadeira Angular 7" 2200W 110V - Brenork',
    'one payment by card costs no more than the cash price',
    each => {
      each.isCashOnCard = true
    },
  ),
]

/** The code of an example product for each state that a product can have, such as "sold out". */
export const showcases: Record<string, Showcase> = Object.fromEntries(
  plans.map(({ state, code, explanation }) => [state, { code, explanation }]),
)

/** The plans by the full name of their product. */
export const planByProduct = new Map(plans.map(each => [each.product, each]))
