/*
 * Serves the cart routes of the checkout. Apart from the route that creates a cart, a handler
 * reads the JSON body, looks the cart up by its id and answers 404 if there is none. The functions
 * of `./carts` then make the change, and the result is wrapped in an accepted or refused answer.
 * Assigning a customer is the exception: that handler writes to the cart itself.
 */
import { Hono } from 'hono'
import { findBuyer } from '../client/buyers'
import { accepted, refused } from '../client/outcomes'
import { createCart, findCart, putLine, removeLine, updatePrices } from './carts'

const noCart = refused('Carrinho não encontrado')
const notAvailable = refused('Quantidade indisponível em estoque.')
const done = 'Operação realizada com sucesso.'

/** Creates carts, changes their products and assigns them to customers. */
export const lines = new Hono()
  .post('/carrinho/persistir', c => c.json(accepted(createCart().id)))

  .post('/carrinho/produto', async c => {
    const { checkoutId, idSku, quantity, warrantyId, ppl } = await c.req.json()
    const cart = findCart(checkoutId)
    if (!cart) return c.json(noCart, 404)
    // A refusal keeps status 200 here, while the PUT route below sends the same body with 422.
    return c.json(putLine(cart, idSku, quantity, warrantyId, ppl) ? accepted(undefined, done) : notAvailable)
  })

  .put('/carrinho/produto', async c => {
    const { checkoutId, idSku, quantity, warrantyId, ppl } = await c.req.json()
    const cart = findCart(checkoutId)
    if (!cart) return c.json(noCart, 404)
    return putLine(cart, idSku, quantity, warrantyId, ppl) ? c.json(accepted(undefined, done)) : c.json(notAvailable, 422)
  })

  .put('/carrinho/excluirproduto', async c => {
    const { checkoutId, idSku } = await c.req.json()
    const cart = findCart(checkoutId)
    if (!cart) return c.json(noCart, 404)
    removeLine(cart, idSku)
    return c.json(accepted(undefined, done))
  })

  .put('/carrinho/precoproduto', async c => {
    // The body of this route spells the id `checkOutId`, with a capital O.
    const cart = findCart((await c.req.json()).checkOutId)
    if (!cart) return c.json(noCart, 404)
    updatePrices(cart)
    return c.json(accepted(undefined, 'Preços atualizados com sucesso'))
  })

  .put('/carrinhosessao/cliente', async c => {
    const { checkoutId, customerId } = await c.req.json()
    const cart = findCart(checkoutId)
    const buyer = findBuyer(customerId)
    // An unknown customer gets the same answer as an unknown cart.
    if (!cart || !buyer) return c.json(noCart, 404)
    // Only the company whose code was sent counts, so another inactive company of the same account
    // doesn't block it.
    const isInactive = buyer.account.companies.some(each => each.codCliente === customerId && each.bitInativoPj)
    if (isInactive) return c.json(refused('Empresa inativa'), 422)
    // the payment and the discounts of the previous customer must not pass to the new one
    if (cart.customer !== customerId) Object.assign(cart, { payment: null, couponCode: null, usesPoints: false })
    // Must follow the comparison above, which needs the previous customer.
    cart.customer = customerId
    return c.json(accepted())
  })
