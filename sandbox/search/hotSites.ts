import { type CatalogueProduct, products } from '../catalogue'

/** Everything in the categories and sub-categories of those names. */
const isInCategory =
  (...names: string[]) =>
  ({ category, subCategory }: CatalogueProduct) =>
    names.includes(category.name) || names.includes(subCategory.name)

const choices: Record<string, (product: CatalogueProduct) => boolean> = {
  // the service knows this one by its title: the app finds it under "super-ofertas" all the same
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

/** Best sellers first, what is sold out last. */
export const compareByDemand = (one: CatalogueProduct, other: CatalogueProduct) =>
  Number(other.stock > 0) - Number(one.stock > 0) || other.sold - one.sold

/** The products of a selection; none for an unknown name. */
export function hotSite(name: string) {
  const isChosen = Object.hasOwn(choices, name) ? choices[name] : undefined
  return isChosen && products.filter(product => product.availability === 'sale' && isChosen(product)).sort(compareByDemand)
}
