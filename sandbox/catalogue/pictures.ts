import { assortment } from './assortment'
import { bannerPictures } from './banners'
import { drawMapTile } from './mapTile'
import { findProduct, pictureFacts, products } from './products'
import {
  drawBestSellerSeal,
  drawCategoryPicture,
  drawLogo,
  drawMissingPicture,
  drawProductPicture,
  drawVideoPicture,
} from './scene'
import { drawStoreFront } from './storeFront'
import { brands } from './vendors'

/** Draws one product of the sub-category in the colours of one of the store's own brands. */
function drawSubCategory(id: number): string | undefined {
  const product = products.find(({ subCategory }) => subCategory.id === id)
  return product && drawCategoryPicture(pictureFacts.get(product.code)!.kind, brands[id % 3]!)
}

function drawCategory(id: number): string | undefined {
  const category = assortment.find(category => category.id === id)
  return category && drawCategoryPicture(category.picture, brands[0]!)
}

function drawProduct(code: number, view: string): string | undefined {
  const product = findProduct(code)
  if (!product) return undefined
  const { kind, ...facts } = pictureFacts.get(code)!
  const look = { ...facts, brand: product.brand }
  return view === 'video' ? drawVideoPicture(kind, look) : drawProductPicture(kind, look, Number(view))
}

const pictureByName: Record<string, () => string> = {
  'sem-foto.svg': drawMissingPicture,
  'selo-mais-vendido.svg': drawBestSellerSeal,
  'logo.svg': () => drawLogo('light'),
  'logo-escuro.svg': () => drawLogo('dark'),
  ...bannerPictures,
}

/**
 * Draws the picture for a path of the image host. Only the file name counts, because the app asks for the same picture in
 * folders for several sizes. Undefined if there is no such picture.
 */
export function picture(path: string): string | undefined {
  const [, ...tile] = /\/map\/(\d+)\/(\d+)\/(\d+)\.svg$/.exec(path) ?? []
  if (tile.length) return drawMapTile(...(tile.map(Number) as [number, number, number]))
  const name = path.split(/[?#]/)[0]!.split('/').at(-1)!
  if (Object.hasOwn(pictureByName, name)) return pictureByName[name]!()
  const [, level, id] = /^(categoria|subcategoria)-(\d+)\.svg$/.exec(name) ?? []
  if (level) return level === 'categoria' ? drawCategory(Number(id)) : drawSubCategory(Number(id))
  const [, store, storeName] = /^loja-(\d+)-([a-z-]+)\.svg$/.exec(name) ?? []
  if (storeName) return drawStoreFront(Number(store), storeName.replaceAll('-', ' '))
  const [, code, view] = /^(\d+)-([123]|video)\.svg$/.exec(name) ?? []
  return view ? drawProduct(Number(code), view) : undefined
}
