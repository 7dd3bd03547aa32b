/*
 * Lists the catalogue's categories, and the sub-categories of one category with their pictures, in
 * catalogue order.
 */
import { Hono } from 'hono'
import { categories } from '../catalogue'

/**
 * Without a numeric `qtdregistros` the first list is empty, because slice treats NaN as 0.
 */
export const categoryLists = new Hono()
  .get('/subcategoria/categoria', c =>
    c.json({
      results: categories
        .slice(0, Number(c.req.query('qtdregistros')))
        .map(({ id, name, slug }, index) => ({ codigo: id, nome: name, slug, ativo: 'S', ordem: index + 1 })),
    }),
  )

  .get('/categoria/:category/subcategoria/imagem', c => {
    const category = categories.find(({ id }) => id === Number(c.req.param('category')))
    const results = category?.subCategories.map(subCategory => ({
      codCategoria: category.id,
      categoria: category.name,
      codSubCategoria: subCategory.id,
      subCategoria: subCategory.name,
      imagem: subCategory.picture,
      urlSubCategoria: subCategory.slug,
    }))
    // An unknown category gives 404, but one without sub-categories gives an empty list.
    return results ? c.json({ results }) : c.notFound()
  })
