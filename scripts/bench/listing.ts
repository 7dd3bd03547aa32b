import { fromTapTo, type Measurement, whileScrolling } from './tools'

const card = 'article'

export const listing: Measurement = async open => {
  const categories = await open('/categorias/1/ferramentas-eletricas')
  const subCategory = categories.getByRole('button', { name: 'Serras e Tupias' })
  await subCategory.waitFor()
  // the listing's code comes while nothing else is to be done
  await categories.waitForTimeout(2000)
  const firstCards = await fromTapTo(categories, subCategory, `[data-page=SubCategorieProductsPage] ${card}`)
  await categories.close()

  const found = await open('/busca?q=110v')
  await found.locator(card).first().waitFor()
  await found.waitForTimeout(2000)
  const first = await whileScrolling(found, 8)
  while ((await found.locator(card).count()) < 300) await whileScrolling(found, 8)
  const last = await whileScrolling(found, 8)
  return {
    'tap on a sub-category to its cards': firstCards,
    'longest frame, cards 1 to 40': first.longestFrame,
    'longest frame after 300 cards': last.longestFrame,
  }
}
