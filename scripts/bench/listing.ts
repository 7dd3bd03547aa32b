import { type Measurement, measureScrolling, measureTap } from './tools'

export const listing: Measurement = async open => {
  const categories = await open('/categorias/1/ferramentas-eletricas')
  const subCategory = categories.getByRole('button', { name: 'Serras e Tupias' })
  await subCategory.waitFor()
  // the page's code comes while nothing else is to be done
  await categories.waitForTimeout(2000)
  const firstCards = await measureTap(categories, subCategory, '[data-page=SubCategorieProductsPage] article')
  await categories.close()

  const found = await open('/busca?q=110v')
  const cards = found.locator('article')
  await cards.first().waitFor()
  await found.waitForTimeout(2000)
  const first = await measureScrolling(found)
  while ((await cards.count()) < 300) {
    await cards.last().scrollIntoViewIfNeeded()
    await found.waitForTimeout(200)
  }
  await found.waitForTimeout(2000)
  const last = await measureScrolling(found)
  return {
    'tap on a sub-category to its cards': firstCards,
    'longest frame among the first cards': first.longestFrame,
    'longest frame after 300 cards': last.longestFrame,
  }
}
