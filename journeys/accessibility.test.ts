/*
 * Opens views of the shop in a browser at phone size, taps its way to the state to check, and then
 * tests that state: accessibility rules in light colours, contrast in dark colours, free space
 * below the lowest button, and no sideways overflow on narrow screens. The table of views drives
 * one concurrent test per row. Before that, one browser context per person is created, and the two
 * signed-in persons get a filled cart. Tests share the context of their person but open a page of
 * their own, so a row that changes the cart or the account can disturb rows running beside it.
 */
import AxeBuilder from '@axe-core/playwright'
import type { BrowserContext } from 'playwright-core'
import { beforeAll, expect, test, vi } from 'vitest'
import { enlargeText, openShop, phone, signIn } from './shop'

/**
 * Taps from the cart to the payment. The steps on the way are rows of their own: one tap shows
 * 'Recomendado', two show 'Opções de Envio', and all three show 'Aprovação instantânea'. The first
 * and the last name are equal, which works because the button is looked up again on the top page
 * before each tap.
 */
const toPayment = ['Continuar a compra', 'Continuar', 'Continuar a compra']
/**
 * Shared start of the rows that edit or confirm the contact data. With one more button that makes
 * four taps, and so 5.2 seconds of pauses alone.
 */
const notAtHome = ['PRECISA DE AJUDA?', 'Entrega', 'O entregador não me encontrou']
/**
 * Used alone for the question about the address, and extended for the step after it.
 */
const wrongAddress = ['PRECISA DE AJUDA?', 'Entrega', 'O endereço está errado']

/** The buyer places an order, which empties the cart. The customer's cart must stay full for the other pages. */
type Person = 'guest' | 'customer' | 'buyer'

/** The pages and dialogs to check: who opens an address, which buttons they tap there, and a text that must then be visible. */
const views: [person: Person, path: string, buttons: (string | RegExp)[], text: string][] = [
  ['guest', '/', [], 'Principais categorias'],
  ['guest', '/categorias', [], 'Ferramentas'],
  ['guest', '/busca?q=furadeira', [], 'Adicionar ao carrinho'],
  ['guest', '/busca?q=furadeira', ['Filtrar e ordenar'], 'Ordenar por'],
  ['guest', '/produto/1010', [], 'Compre junto'],
  ['guest', '/produto/1010', ['Incluir Garantia Estendida', 'Saiba mais'], 'Recomendado'],
  ['guest', '/produto/1010', ['Comprar'], 'Você escolheu um produto com tensão:'],
  ['guest', '/produto/1009', ['Comprar'], 'Aproveite e leve também!'],
  ['guest', '/produto/1003', [], 'Avisa-me quando chegar'],
  ['guest', '/ppl/OUTLET30', [], 'Termina em'],
  ['guest', '/preco-exclusivo/ofertas-exclusivas', [], 'PRONTA ENTREGA'],
  ['guest', '/afiliados', [], 'FONTE DE RENDA EXTRA'],
  ['guest', '/afiliados/programa', [], 'O que é?'],
  ['guest', '/entrar', [], 'E-mail, CPF ou CNPJ'],
  ['guest', '/monte-seu-negocio', [], 'Marcenaria'],
  ['guest', '/monte-seu-negocio/grupo/3', ['Máquinas (3)'], 'VALOR TOTAL'],
  ['guest', '/monte-seu-negocio', ['FALE COM O ESPECIALISTA'], 'Nós ligamos pra você'],
  ['guest', '/lista/88', [], 'Itens na lista'],
  ['guest', '/lista/88', ['Adicionar no carrinho'], 'Selecionar todos'],
  ['guest', '/lista/90', [], 'Continuar comprando'],
  ['customer', '/favoritos', [], 'Escolher produtos'],
  ['customer', '/favoritos', ['Remover Lista'], 'Cancelar'],
  ['customer', '/favoritos', ['Lista de desejos'], 'Ops, que pena!'],
  ['customer', '/carrinho', [], 'Continuar a compra'],
  ['customer', '/carrinho', ['Continuar a compra'], 'Recomendado'],
  ['customer', '/carrinho', toPayment, 'Aprovação instantânea'],
  ['customer', '/carrinho', [/Alterar o frete/], 'Entregas disponíveis para este endereço'],
  ['guest', '/regras-dos-cupons', [], 'Regras para uso de Cupom'],
  ['customer', '/carrinho', ['Continuar a compra', 'Continuar'], 'Opções de Envio'],
  ['customer', '/minha-conta', [], 'Meus Dados'],
  ['customer', '/minha-conta', ['Alterar foto do perfil'], 'Escolha uma opção'],
  ['customer', '/notificacoes', ['Ver mais'], 'Ver menos'],
  ['customer', '/privacidade', [], 'Push Notification'],
  ['customer', '/privacidade/cancelar-conta', [], 'Atenção'],
  ['customer', '/privacidade/cancelar-conta/senha', ['Cancelar conta'], 'Preencha o motivo'],
  ['customer', '/programa-afiliados', [], 'O que é?'],
  ['customer', '/programa-afiliados', ['Quero ser afiliado'], 'DAS DEFINIÇÕES'],
  ['customer', '/cartoes', [], 'Cartões cadastrados'],
  ['customer', '/cartoes', ['Adicionar cartão'], 'Telefone de Contato *'],
  ['customer', '/meus-dados', [], 'Segurança'],
  ['customer', '/meus-dados/alterar', [], 'Salvar dados'],
  ['customer', '/meus-dados/email', [], 'Novo e-mail'],
  ['customer', '/meus-dados/senha', [], 'Senha atual'],
  ['customer', '/meus-dados/logins', [], 'Sair de todos os locais'],
  ['customer', '/enderecos', [], 'Endereços cadastrados'],
  ['customer', '/enderecos/novo', [], 'Salvar novo endereço'],
  ['customer', '/empresas', [], 'Nenhuma empresa cadastrada'],
  ['customer', '/empresas/nova', [], 'Salvar nova empresa'],
  ['buyer', '/carrinho', [...toPayment, /^Pix/, 'Finalizar Compra'], 'Pagar com Pix'],
  ['customer', '/pedidos', [], 'COMPRAR NOVAMENTE'],
  ['customer', '/pedidos/numero/9104220', ['Ver detalhes'], 'Geralmente este processo'],
  ['customer', '/pedidos/retira-loja', [], 'Regras para retirar na loja'],
  ['customer', '/pedidos/numero/9104214', ['PRECISA DE AJUDA?'], 'Selecione a entrega'],
  ['customer', '/pedidos/numero/9104216', ['PRECISA DE AJUDA?'], 'Como podemos te ajudar?'],
  [
    'customer',
    '/pedidos/numero/9104216',
    ['PRECISA DE AJUDA?', 'Trocar ou devolver', 'Não gostei do produto'],
    'Selecionar todos',
  ],
  ['customer', '/pedidos/numero/9104216', ['PRECISA DE AJUDA?', 'Nota Fiscal'], 'Confirmar o produto'],
  ['customer', '/pedidos/numero/9104216', ['PRECISA DE AJUDA?', 'Nota Fiscal', 'CONTINUAR'], 'Para baixar o XML'],
  ['customer', '/pedidos/numero/9104216', ['PRECISA DE AJUDA?', 'Entrega', /Onde/, 'CONTINUAR'], 'Para rastrear a entrega'],
  ['customer', '/pedidos/numero/9104216', ['PRECISA DE AJUDA?', 'Prazo de reembolso'], 'Informação Importante'],
  ['customer', '/pedidos/numero/9104215', ['GERAR QR CODE'], 'Regras para retirada:'],
  ['customer', '/pedidos/numero/9104216', ['Rastrear entrega'], 'Número de rastreio'],
  ['customer', '/pedidos/numero/9104223', ['PAGAR COM PIX'], 'Como pagar com pix'],
  [
    'customer',
    '/pedidos/numero/9104216',
    ['PRECISA DE AJUDA?', 'Trocar ou devolver', 'Veio outro produto'],
    'Sua mensagem aqui...',
  ],
  ['customer', '/pedidos/numero/9104216', [...notAtHome, 'Editar telefone'], 'Telefone Atual *'],
  ['customer', '/pedidos/numero/9104216', [...notAtHome, 'Editar e-mail'], 'Insira seu E-mail atual'],
  ['customer', '/pedidos/numero/9104216', [...notAtHome, 'Confirmar meus dados', 'Sim'], 'O número do seu ticket'],
  ['customer', '/pedidos/numero/9104216', wrongAddress, 'ESTÁ INCORRETO'],
  ['customer', '/pedidos/numero/9104216', [...wrongAddress, 'ESTÁ CORRETO', 'Confirmar meus dados'], 'Criar Ticket'],
  ['guest', '/atendimento/fale-conosco', [], 'São Paulo'],
  ['guest', '/lojas', [], 'Ver no mapa'],
  ['guest', '/lojas', ['Mais detalhes'], 'CEP:'],
  ['guest', '/live/torvale-ao-vivo', [], 'Veja as promoções'],
  ['guest', '/seller/epi-do-vale', [], 'Todos os Produtos'],
  ['guest', '/seller/epi-do-vale', [/Ver mais informações/], 'Políticas de Entrega'],
  ['guest', '/meus-kudora/regulamento', [], 'Obvervações'],
  ['guest', '/garantias/informacoes', [], 'Como funciona?'],
  ['customer', '/garantias', [/N° Pedido/], 'Ver garantia'],
  ['customer', '/meus-kudora', [/Em Liberação/], 'Data Recebida'],
  ['customer', '/vales', [], 'VALE25'],
  ['customer', '/minhas-avaliacoes', ['Avaliar agora'], 'Quantas estrelas'],
  ['customer', '/minhas-avaliacoes', ['Avaliar agora', /Veja dicas/], 'Requisitos'],
  ['customer', '/avalie-o-app', [], 'Enviar Avaliação'],
  ['customer', '/tickets', [], 'Ordenar por'],
  ['customer', '/tickets', [/Troca/, 'Histórico de atendimento'], 'Caio B.'],
  ['customer', '/tickets', [/Troca/, 'Responder Ticket'], 'Anexar Arquivos'],
  ['customer', '/agendamentos', [], 'Sala disponível'],
  ['customer', '/agendamentos', ['Alterar agendamento', /por vídeo/, /Escolher data/], 'dom'],
  ['customer', '/agendamentos/avaliacao/1', [], 'Informe sua nota'],
]

/**
 * Opened at the top level, so that the setup and all tests use the same browser and the same
 * address.
 */
const shop = openShop()
/**
 * Empty until the setup has run. The cast hides this from the type checker, so read an entry only
 * inside a test or after the setup has stored it.
 */
const phones = {} as Record<Person, BrowserContext>

// All views of a person share one sign-in and one cart. The screens are so high that every part of a page is drawn.
beforeAll(async () => {
  // The viewport must come after the spread to win over the one in `phone`. The light scheme is
  // what the first accessibility run sees; a test later switches its own page to dark.
  const settings = { ...phone, viewport: { width: 390, height: 5000 }, reducedMotion: 'reduce', colorScheme: 'light' } as const
  // Separate contexts keep cookies and storage apart, so three persons can use the same address at
  // the same time.
  for (const person of ['guest', 'customer', 'buyer'] as const) {
    phones[person] = await shop.browser.newContext(settings)
    // The app runs only in its newest window. Without locks, every window works, because none knows about the others.
    await phones[person].addInitScript(() => Object.defineProperty(navigator, 'locks', { value: undefined }))
  }
  // The two carts can be filled in parallel, because they belong to different contexts and
  // different logins. The guest's context is not signed in here.
  await Promise.all([fillCart(phones.customer, 'ana@torvale.sandbox'), fillCart(phones.buyer, 'elisa@torvale.sandbox')])
})

/**
 * Signs in and puts product 1010 in the cart. The page is closed at the end, but sign-in and cart
 * stay usable for the tests because the context remains open. If a step isn't reached, the setup
 * fails and no view is tested.
 */
async function fillCart(phone: BrowserContext, login: string) {
  const page = await phone.newPage()
  await page.goto(`${shop.address}/minha-conta`)
  await page.getByRole('button', { name: 'Entrar ou criar conta' }).tap()
  await signIn(page, login)
  // The login on the screen shows that the sign-in is complete. Leaving the page earlier could cut
  // it off.
  await page.getByText(login).waitFor()
  await page.goto(`${shop.address}/produto/1010`)
  // The first tap opens the choice of the voltage, and the second confirms it. The exact name
  // keeps 'Adicionar' from matching longer names that contain it, and `first()` is needed because
  // a tap on several matches is an error.
  for (const name of ['Comprar', 'Adicionar']) await page.getByRole('button', { name, exact: true }).first().tap()
  // Closing the page before this message could stop the product from being added.
  await page.getByText('Adicionado ao carrinho').first().waitFor()
  await page.close()
}

// Each row is spread over the four parameters. The title shows person, path and buttons, but not
// the text, so a failed row is found by its first three entries.
test.concurrent.each(views)(
  '%s %s %j: controls have names, texts have enough contrast, the phone covers no button, and large text fits a small phone',
  async (person, path, buttons, text) => {
    // Tests of one person run at the same time, so each needs its own page for address, size and
    // colours.
    const page = await phones[person].newPage()
    // Pages below the one on top can have the same buttons and texts.
    const onTop = page.locator('[data-page]:not([inert]), dialog[open]')
    await page.goto(shop.address + path)
    // The order matters, as a tap can open the page or dialog that holds the next button. `onTop`
    // is evaluated anew at each use and follows along.
    for (const name of buttons) {
      // `exact` applies to strings only. A name with a changing part is given as a regular
      // expression, such as `/^Pix/`.
      const button = onTop.getByRole('button', { name, exact: true }).first()
      // The pause below has to start when the button is visible. Without this line, it could be
      // over before a slow page has appeared.
      await button.waitFor()
      // The app ignores quicker taps, because they could be repeated by mistake.
      await page.waitForTimeout(1300)
      await button.tap()
    }
    // A string matches a part of the text in any case, so 'dom' also finds 'Dom'. Without this
    // wait, the checks could pass on a page that is still empty.
    await onTop.getByText(text).first().waitFor()

    // `onTop` can match both a dialog and the page behind it. The checks should see one of them,
    // so an open dialog wins; a count of 0 selects the page. It is kept as a string because axe
    // takes a selector, not a locator.
    const topSelector = (await page.locator('dialog[open]').count()) ? 'dialog[open]' : '[data-page]:not([inert])'
    // A function, because each run needs a fresh builder: the second one is limited to a single
    // rule.
    const axe = () => new AxeBuilder({ page }).setLegacyMode().include(topSelector)
    // Comparing lists instead of counting makes a failure print the rules and elements concerned.
    expect(listViolations(await axe().analyze())).toEqual([])
    // Without transitions, the colours of the dark theme are there at once.
    await page.evaluate(() => {
      // `!important` wins over the normal transition rules of the app. The sheet stays in the page
      // for the rest of the test.
      const styles = new CSSStyleSheet()
      styles.replaceSync('* { transition: none !important }')
      document.adoptedStyleSheets.push(styles)
    })
    // Affects this page alone, so concurrent tests in the same context keep their light colours.
    await page.emulateMedia({ colorScheme: 'dark' })
    // The change of theme concerns colours, so the slow run of all rules isn't repeated.
    expect(listViolations(await axe().withRules('color-contrast').analyze())).toEqual([])

    // On phones with buttons at the bottom, these cover the end of the page.
    await page.setViewportSize({ width: 390, height: 700 })
    // An inline value on the root element overrides the one from the style sheets and imitates a
    // phone whose own buttons take up 48 pixels.
    await page.evaluate(() => document.documentElement.style.setProperty('--safe-area-inset-bottom', '48px'))
    // Returns the distance from the lowest visible button or link to the bottom of the screen. If
    // the lowest one ends at 640 of 700 pixels, the result is 60 and passes; at 660 it is 40 and
    // fails. Without any visible button the maximum is -Infinity, so the result is Infinity and
    // passes too.
    const getSpaceBelowButtons = () =>
      page
        .locator(topSelector)
        .last()
        .evaluate(frame => {
          // The positions are read in the same step, so a smooth scroll would still be on its way.
          frame.scrollTo({ top: frame.scrollHeight, behavior: 'instant' })
          const buttons = [...frame.querySelectorAll('button, a')].filter(button =>
            button.checkVisibility({ visibilityProperty: true }),
          )
          return innerHeight - Math.max(...buttons.map(button => button.getBoundingClientRect().bottom))
        })
    // The page may still be growing, because some of its parts load only now.
    await vi.waitFor(async () => expect(await getSpaceBelowButtons()).toBeGreaterThanOrEqual(48), 5000)

    // The number of pixels that stick out at the side: content 334 wide in a frame of 320 gives
    // 14, and 0 means that it fits.
    const getHiddenWidth = () =>
      page
        .locator(topSelector)
        .last()
        .evaluate(frame => frame.scrollWidth - frame.clientWidth)
    // The narrowest screen is checked with normal text. This must come before the text is
    // enlarged, because nothing sets it back.
    await page.setViewportSize({ width: 320, height: 5000 })
    expect(await getHiddenWidth()).toBe(0)
    await page.setViewportSize({ width: 360, height: 5000 })
    await enlargeText(page)
    expect(await getHiddenWidth()).toBe(0)
    await page.close()
  },
  // The accessibility rules check every element of a page, which takes long on a busy machine.
  180_000,
)

/**
 * Makes one line per element from the rule, the first 160 characters of its HTML and the first
 * message. `any` is empty when an element fails through axe's `all` or `none` checks; then the
 * message is left out.
 */
const listViolations = ({ violations }: Awaited<ReturnType<AxeBuilder['analyze']>>) =>
  violations.flatMap(({ id, nodes }) => nodes.map(({ html, any }) => `${id}: ${html.slice(0, 160)} ${any[0]?.message ?? ''}`))
