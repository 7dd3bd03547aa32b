import { type CatalogueProduct, products } from '../catalogue'

/** Selects the products whose category or sub-category has one of these names. */
const isInCategory =
  (...names: string[]) =>
  ({ category, subCategory }: CatalogueProduct) =>
    names.includes(category.name) || names.includes(subCategory.name)

/** Decides which products a hot site contains, by the name of the hot site. */
const selections: Record<string, (product: CatalogueProduct) => boolean> = {
  // the service knows this one only by its title, so a request for "super-ofertas" fails and the app tries again with a space
  'super ofertas': ({ discount }) => discount >= 30,
  'frete-gratis': ({ freeShipping }) => freeShipping !== 'none',
  'marcas-proprias': ({ brand }) => brand.house,
  'ferramentas-a-bateria': isInCategory('Ferramentas a Bateria'),
  'monte-sua-oficina': isInCategory('Automotivo', 'Máquinas e Bancada', 'Soquetes e Catracas', 'Caixas e Carrinhos'),
  marcenaria: isInCategory('Serras e Tupias', 'Esmerilhadeiras e Lixadeiras', 'Máquinas Estacionárias', 'Fixação'),
  mecanica: isInCategory('Automotivo', 'Chaves', 'Soquetes e Catracas', 'Ferramentas Pneumáticas'),
  construcao: isInCategory('Construção Civil', 'Furadeiras e Marteletes', 'Trenas e Níveis'),
  jardinagem: isInCategory('Máquinas de Jardim', 'Irrigação'),
  serralheria: isInCategory('Solda', 'Esmerilhadeiras e Lixadeiras', 'Abrasivos'),
  eletrica: isInCategory('Elétrica e Iluminação', 'Instrumentos de Precisão'),
  pintura: isInCategory('Pintura'),
  seguranca: isInCategory('EPI e Segurança'),
}

/** Sorts best sellers first and sold-out products last. */
export const compareByDemand = (one: CatalogueProduct, other: CatalogueProduct) =>
  Number(other.stock > 0) - Number(one.stock > 0) || other.sold - one.sold

/** Returns the products of a hot site. Returns undefined if it doesn't exist. */
export function findHotSite(name: string) {
  const isSelected = Object.hasOwn(selections, name) ? selections[name] : undefined
  return isSelected && products.filter(product => product.availability === 'sale' && isSelected(product)).sort(compareByDemand)
}
