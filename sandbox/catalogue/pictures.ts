import { assortment } from './assortment'
import { bannerPictures } from './banners'
import { mapTile } from './mapTile'
import { findProduct, pictureFacts, products } from './products'
import { bestSellerSeal, categoryPicture, logo, noPicture, productPicture, videoPicture } from './scene'
import { storeFront } from './storeFront'
import { brands } from './vendors'

const house = brands[0]!

/** A thing of the sub-category, in the colours of one of the store's brands. */
function ofSubCategory(id: number): string | undefined {
  const product = products.find(each => each.subCategory.id === id)
  return product && categoryPicture(pictureFacts.get(product.code)!.kind, brands[id % 3]!)
}

function ofCategory(id: number): string | undefined {
  const plan = assortment.find(each => each.id === id)
  return plan && categoryPicture(plan.picture, house)
}

function ofProduct(code: number, view: string): string | undefined {
  const product = findProduct(code)
  if (!product) return undefined
  const { kind, ...look } = pictureFacts.get(code)!
  const drawn = { ...look, brand: product.brand }
  return view === 'video' ? videoPicture(kind, drawn) : productPicture(kind, drawn, Number(view))
}

const fixed: Record<string, () => string> = {
  'sem-foto.svg': noPicture,
  'selo-mais-vendido.svg': bestSellerSeal,
  'logo.svg': () => logo('light'),
  'logo-escuro.svg': () => logo('dark'),
  ...bannerPictures,
}

/** The drawing for a path of the image host, whatever folder or size stands before its name. */
export function picture(path: string): string | undefined {
  const [, ...tile] = /\/map\/(\d+)\/(\d+)\/(\d+)\.svg$/.exec(path) ?? []
  if (tile.length) return mapTile(...(tile.map(Number) as [number, number, number]))
  const name = path.split(/[?#]/)[0]!.split('/').at(-1)!
  if (Object.hasOwn(fixed, name)) return fixed[name]!()
  const [, shelf, id] = /^(categoria|subcategoria)-(\d+)\.svg$/.exec(name) ?? []
  if (shelf) return shelf === 'categoria' ? ofCategory(Number(id)) : ofSubCategory(Number(id))
  const [, store, place] = /^loja-(\d+)-([a-z-]+)\.svg$/.exec(name) ?? []
  if (place) return storeFront(Number(store), place.replaceAll('-', ' '))
  const [, code, view] = /^(\d+)-([123]|video)\.svg$/.exec(name) ?? []
  return view ? ofProduct(Number(code), view) : undefined
}
