/*
 * Measures how fast a sub-category opens, then compares scrolling in one search before and after
 * it has loaded 300 products.
 */
import { type Measurement, measureScrolling, measureTap, waitForPreloading } from './tools'

export const listing: Measurement = async open => {
  const categories = await open('/categorias/1/ferramentas-eletricas')
  const subCategory = categories.getByRole('button', { name: 'Serras e Tupias' })
  await subCategory.waitFor()
  await waitForPreloading(categories)
  const timeToCards = await measureTap(categories, subCategory, '[data-page=SubCategorieProductsPage] article')
  await categories.close()

  const search = await open('/busca?q=110v')
  const cards = search.locator('article')
  await cards.first().waitFor()
  await search.waitForTimeout(2000)
  // This has to come before the loop below, which makes the page longer for good.
  const atStart = await measureScrolling(search)
  while ((await cards.count()) < 300) {
    await cards.last().scrollIntoViewIfNeeded()
    await search.waitForTimeout(200)
  }
  await search.waitForTimeout(2000)
  // The page isn't scrolled back to the top first, so this starts from where the loading ended.
  const atEnd = await measureScrolling(search)
  return {
    'from a tap on a sub-category to its products': timeToCards,
    'longest frame while scrolling the first products': atStart.longestFrame,
    'longest frame while scrolling after 300 products': atEnd.longestFrame,
  }
}
