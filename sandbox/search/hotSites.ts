import { type CatalogueProduct, products } from '../catalogue'

/** Everything in the categories and sub-categories of those names. */
const placed =
  (...names: string[]) =>
  ({ category, subCategory }: CatalogueProduct) =>
    names.includes(category.name) || names.includes(subCategory.name)

const choices: Record<string, (product: CatalogueProduct) => boolean> = {
  // the service knows this one by its title: the app finds it under "super-ofertas" all the same
  'super ofertas': ({ discount }) => discount >= 30,
  'frete-gratis': ({ freeShipping }) => freeShipping !== 'none',
  'marcas-proprias': ({ brand }) => brand.house,
  'ferramentas-a-bateria': placed('Ferramentas a Bateria'),
  'monte-sua-oficina': placed('Automotivo', 'Máquinas e Bancada', 'Soquetes e Catracas', 'Caixas e Carrinhos'),
  marcenaria: placed('Serras e Tupias', 'Esmerilhadeiras e Lixadeiras', 'Máquinas Estacionárias', 'Fixação'),
  mecanica: placed('Automotivo', 'Chaves', 'Soquetes e Catracas', 'Ferramentas Pneumáticas'),
  construcao: placed('Construção Civil', 'Furadeiras e Marteletes', 'Trenas e Níveis'),
  jardinagem: placed('Máquinas de Jardim', 'Irrigação'),
  serralheria: placed('Solda', 'Esmerilhadeiras e Lixadeiras', 'Abrasivos'),
  eletrica: placed('Elétrica e Iluminação', 'Instrumentos de Precisão'),
  pintura: placed('Pintura'),
  seguranca: placed('EPI e Segurança'),
}

/** Best sellers first, what is sold out last. */
export const byDemand = (one: CatalogueProduct, other: CatalogueProduct) =>
  Number(other.stock > 0) - Number(one.stock > 0) || other.sold - one.sold

/** The products of a selection; none for an unknown name. */
export function hotSite(name: string) {
  const isChosen = Object.hasOwn(choices, name) ? choices[name] : undefined
  return isChosen && products.filter(product => product.availability === 'sale' && isChosen(product)).sort(byDemand)
}
