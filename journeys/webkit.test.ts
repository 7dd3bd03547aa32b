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

  const text = () => phone.run(() => document.querySelector('[data-page]:not([inert])')?.textContent)

  test('a customer without an address buys by PIX', async () => {
    findCustomer(1003)!.addresses.length = 0
    await phone.visit(`${shop.address}/produto/1015`)
    await phone.tap('Comprar')
    // the sheet takes the focus, but only keys show where it is
    const ring = () => phone.run(() => getComputedStyle(document.querySelector('dialog[open] :focus')!).outlineStyle)
    await expect.poll(ring).toBe('none')
    await phone.tap('Ir para o carrinho')
    await phone.tap('Continuar a compra')
    await phone.type('E-mail, CPF ou CNPJ', `bruno@torvale.sandbox${enter}`)
    await phone.type('Senha', `Oficina#2026${enter}`)

    // the first faulty field takes the focus, clear of the bar
    await expect.poll(text).toContain('Novo Endereço')
    await phone.tap('Continuar')
    await expect.poll(text).toContain('Preencha esse campo!')
    const [field, bar] = await phone.run(() => {
      const bar = document.querySelector('[data-page]:not([inert]) header')!
      return [document.activeElement!.getBoundingClientRect().top, bar.getBoundingClientRect().bottom]
    })
    expect(field).toBeGreaterThan(bar!)

    await phone.type('Tipo de endereço', 'Casa')
    await phone.type('CEP', '01310100')
    await phone.type('Número', '100')
    await phone.tap('Continuar')
    await phone.tap('Continuar a compra')
    await phone.tap('Pix')
    await phone.tap('Finalizar Compra')
    await expect.poll(text).toContain('Copiar Código')
  })

  test('what is being read stays in its place when shelves come late above it', async () => {
    const release = sandbox.hold('/recomendacoes')
    await phone.visit(shop.address)
    // all else is there
    const liveSale = () => phone.run(() => !!document.querySelector('img[alt="Torvale ao vivo"]'))
    await expect.poll(liveSale, { timeout: 10_000 }).toBe(true)
    const scroll = () =>
      phone.run(() => {
        const page = document.querySelector('[data-page=HomePage]')
        page?.scrollTo(0, 2500)
        return page?.scrollTop
      })
    await expect.poll(scroll, { timeout: 10_000 }).toBe(2500)
    // what comes to the place itself has come
    let height = 0
    const growth = async () => {
      const before = height
      height = (await phone.run(() => document.querySelector('[data-page=HomePage] main')?.scrollHeight)) ?? 0
      return height - before
    }
    await expect.poll(growth, { interval: 1500, timeout: 20_000 }).toBe(0)
    const look = () =>
      phone.run(() => {
        const marked = document.querySelector('#read') ?? document.elementFromPoint(innerWidth / 2, 100)!
        marked.id = 'read'
        return { top: marked.getBoundingClientRect().top, height: marked.closest('main')!.scrollHeight }
      })
    const before = await look()
    await release()
    await expect.poll(async () => (await look()).height).toBeGreaterThan(before.height)
    // the script may look between the growth and the next frame
    await expect.poll(async () => (await look()).top).toBeCloseTo(before.top, 0)
  })
})
