import { afterEach, beforeAll, beforeEach, describe, expect, test } from 'vitest'
import { findCustomer } from '#sandbox/client/customers'
import { sandbox } from '#sandbox/index'
import { serveShop } from '../scripts/server'
import { hasWebKit, openWebKit } from './webkit'

const enter = '\uE007'

describe.skipIf(!hasWebKit)('in the iPhone’s engine', () => {
  let shop: Awaited<ReturnType<typeof serveShop>>
  let phone: Awaited<ReturnType<typeof openWebKit>>

  beforeAll(async () => {
    shop = await serveShop()
    return shop.close
  })

  beforeEach(async () => {
    phone = await openWebKit()
  })

  afterEach(() => phone.close())

  const readPage = () => phone.run(() => document.querySelector('[data-page]:not([inert])')?.textContent)

  test('a customer without an address buys by PIX', async () => {
    findCustomer(1003)!.addresses.length = 0
    await phone.visit(`${shop.address}/produto/1015`)
    await phone.tap('Comprar')
    // the sheet gets the focus, but its ring must appear only for customers who use a keyboard
    const ring = () => phone.run(() => getComputedStyle(document.querySelector('dialog[open] :focus')!).outlineStyle)
    await expect.poll(ring).toBe('none')
    await phone.tap('Ir para o carrinho')
    await phone.tap('Continuar a compra')
    await phone.type('E-mail, CPF ou CNPJ', `bruno@torvale.sandbox${enter}`)
    await phone.type('Senha', `Oficina#2026${enter}`)

    // the first invalid field gets the focus, and isn't hidden behind the top bar
    await expect.poll(readPage).toContain('Novo Endereço')
    await phone.tap('Continuar')
    await expect.poll(readPage).toContain('Preencha esse campo!')
    const [fieldTop, barBottom] = await phone.run(() => {
      const bar = document.querySelector('[data-page]:not([inert]) header')!
      return [document.activeElement!.getBoundingClientRect().top, bar.getBoundingClientRect().bottom]
    })
    expect(fieldTop).toBeGreaterThan(barBottom!)

    await phone.type('Tipo de endereço', 'Casa')
    await phone.type('CEP', '01310100')
    await phone.type('Número', '100')
    await phone.tap('Continuar')
    await phone.tap('Continuar a compra')
    await phone.tap('Pix')
    await phone.tap('Finalizar Compra')
    await expect.poll(readPage).toContain('Copiar Código')
  })

  test('what the customer reads doesn’t move when shelves appear above it', async () => {
    const release = sandbox.hold('/recomendacoes')
    await phone.visit(shop.address)
    // wait until the home has loaded, except for the recommendations
    const liveSale = () => phone.run(() => !!document.querySelector('img[alt="Torvale ao vivo"]'))
    await expect.poll(liveSale, { timeout: 10_000 }).toBe(true)
    const scroll = () =>
      phone.run(() => {
        const page = document.querySelector('[data-page=HomePage]')!
        page.scrollTo(0, 2500)
        const position = page.scrollTop
        // Late shelves appear only while their place is out of sight. If the page is still too short, let them in.
        if (position < 2500) page.scrollTo(0, 0)
        return position
      })
    await expect.poll(scroll, { timeout: 10_000 }).toBe(2500)
    // wait until the home has stopped growing
    let height = 0
    const getGrowth = async () => {
      const lastHeight = height
      height = (await phone.run(() => document.querySelector('[data-page=HomePage] main')?.scrollHeight)) ?? 0
      return height - lastHeight
    }
    await expect.poll(getGrowth, { interval: 1500, timeout: 20_000 }).toBe(0)
    const measure = () =>
      phone.run(() => {
        // the first call marks the element that the customer reads
        const element = document.querySelector('#read') ?? document.elementFromPoint(innerWidth / 2, 100)!
        element.id = 'read'
        return { top: element.getBoundingClientRect().top, height: element.closest('main')!.scrollHeight }
      })
    const before = await measure()
    await release()
    await expect.poll(async () => (await measure()).height).toBeGreaterThan(before.height)
    // the page corrects its scroll position only in the frame after it has grown
    await expect.poll(async () => (await measure()).top).toBeCloseTo(before.top, 0)
  })
})
