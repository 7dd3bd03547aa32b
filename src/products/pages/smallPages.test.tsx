/*
 * Opens the smaller pages as a given customer, or as a guest, and works them through taps and
 * typed text against the sandbox service. Most checks come in two steps: what the screen says, and
 * then what the service holds, read from its lists, carts, incidents or reviews. The favorite
 * lists are shared by the tests and put back before each one. Failing answers are set up on the
 * sandbox in the middle of a test.
 */
import { act, fireEvent, screen, within } from '@testing-library/preact'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { expectTexts, fill, getTop, openPageAs, tap } from '#/routes/pageTest'
import { goBack } from '#/routes/stack'
import { findCart } from '#sandbox/checkout/carts'
import { getFavoriteLists } from '#sandbox/favorites/lists'
import { sandbox } from '#sandbox/index'
import { fetchResults } from '#sandbox/sendRequest'
import { incidents } from '#sandbox/serviceDesk/incidents'

// the library that cleans HTML works only in a real browser
vi.mock('#/core/components/sanitizeHtml', () => ({
  // Only parses the text into a fragment and removes nothing, so these tests tell nothing about
  // the cleaning itself.
  sanitizeHtml: (html: string) => document.createRange().createContextualFragment(html),
}))

/**
 * The customers' numbers in the sandbox. A test passes undefined instead for a guest.
 */
const [ana, bruno, elisa] = [1001, 1003, 1006]

/**
 * The copy is shallow, so it still holds the list's original entries array. That array stays
 * unchanged because the reset below already runs before the first test and gives the list an array
 * of its own.
 */
const listsBefore = getFavoriteLists(elisa).map(list => ({ list, before: { ...list } }))
beforeEach(() => {
  // Writes into the existing list objects, as the service holds on to those. The entries are
  // copied anew each time, or a test that adds or removes one would spoil the saved array.
  for (const { list, before } of listsBefore) Object.assign(list, before, { entries: [...before.entries] })
})

/** Returns the cart's products, as the service has them, with their quantities. */
const getCartLines = () =>
  findCart(scope.checkoutController.checkoutId)?.lines.map(({ product, quantity }) => [product.code, quantity])

const drill = 'Furadeira de Impacto 1/2" 650W com Maleta 110V - Brenork'
const grinder = 'Esmerilhadeira Angular 4.1/2" 850W 110V - KVO'
/**
 * Actions on the whole list. They are expected for the owner and must be absent for others.
 */
const ownerActions = ['Renomear', 'Remover Itens']

// Each row holds the viewer, the customer's number, the texts that must appear, those that must
// not, and the options in a product's menu.
test.each([
  ['its owner', elisa, ownerActions, [], ['Duplicar produto', 'Mover produto', 'Remover']],
  ['another customer', ana, [], ownerActions, ['Duplicar produto']],
  ['a guest', undefined, [], ownerActions, ['Duplicar produto']],
])('a shared list as %s sees it', async (_, customer, texts, others, options) => {
  await openPageAs(customer, 'FavoriteSharedPage', { list: 88 })
  await expectTexts(
    [
      'Minha oficina',
      'Adicionar no carrinho',
      ...texts,
      `${drill} Tensão: 110V R$ 229,90 10 x R$ 24,99 no cartão Ganhe 229 Kudora`,
      `${grinder} Tensão: 110V R$ 329,90 10 x R$ 35,99 no cartão Ops! Já vendemos o estoque`,
      'Morsa de Bancada nº 4 - Bigornal R$ 229,90 10 x R$ 24,99 no cartão Ops! Produto fora de linha',
    ],
    others,
  )
  await tap(`Opções de ${drill}`)
  await expectTexts(options)
  // The menu has one button besides its options: 4 in all for the owner, 2 for other viewers. The
  // count catches an option that a viewer shouldn't get, which the check of the texts would let
  // through.
  expect(within(getTop()).getAllByRole('button')).toHaveLength(options.length + 1)
})

test.each([
  ['a private list', 'another customer', 89, ana, 'Ops, lista privada'],
  ['a private list', 'a guest', 89, undefined, 'Ops, lista privada'],
  ['a deleted list', 'another customer', 90, ana, 'Ops, lista inativa'],
])('the link to %s shows nothing of it to %s', async (_, __, list, customer, text) => {
  await openPageAs(customer, 'FavoriteSharedPage', { list })
  // The names of the lists and of a product must not leak, even though the link itself opens a
  // page.
  await expectTexts([text, 'Peça um novo link'], ['Presentes', 'Obra antiga', grinder])
})

/**
 * Looks the list up by its present name in the sandbox, so after a change of name only the new one
 * finds it.
 */
const getList = (customer: number, name: string) => getFavoriteLists(customer).find(list => list.name === name)

test('only a public list can be shared, and a private one stays private if it gets a new name', async () => {
  await openPageAs(elisa, 'FavoritesPage', { isMenuTab: false })
  await expectTexts(['Minha oficina'])
  await tap('Opções de Minha oficina')
  const links: string[] = []
  // Takes the place of the browser's share dialog and records the shared text.
  navigator.share = async ({ text } = {}) => void links.push(text!)
  await tap('Compartilhar')
  await vi.waitFor(() => expect(links).toEqual(['https://www.torvale.sandbox/lista/88']))
  await tap('Opções de Lista de desejos')
  // The wish list can't be removed either, while the private list opened next lacks only the
  // sharing.
  await expectTexts(['Renomear'], ['Compartilhar', 'Remover'])
  await tap('Fechar')
  await tap('Opções de Presentes')
  await expectTexts(['Renomear'], ['Compartilhar'])
  await tap('Renomear')
  await expectTexts(['Nome da lista'])
  await fill('Nome da lista', 'Aniversário')
  await tap('Renomear lista')
  await expectTexts(['Aniversário', 'Lista de favoritos atualizada com sucesso'], ['Presentes'])
  // The same code shows that the list was renamed and not replaced, and isPublic proves that the
  // renaming didn't publish it.
  expect(getList(elisa, 'Aniversário')).toMatchObject({ code: 89, isPublic: false })
})

test('a new list is public, unless the customer switches that off', async () => {
  await openPageAs(elisa, 'FavoritesPage', { isMenuTab: false })
  for (const [name, isPublic] of [
    ['Natal', true],
    ['Surpresa', false],
  ] as const) {
    await tap('Nova lista')
    await expectTexts(['Nome da lista'])
    await fill('Nome da lista', name)
    // The switch starts as public, so only the private list needs a tap.
    if (!isPublic) await tap('Tornar lista pública')
    await tap('Criar lista')
    await expectTexts(['Listas cadastradas', name])
    expect(getList(elisa, name)).toMatchObject({ isPublic })
  }
})

test('the owner of a list puts chosen products into the cart, and removes others', async () => {
  await openPageAs(elisa, 'FavoriteSharedPage', { list: 88 })
  await tap('Adicionar no carrinho')
  await tap(drill)
  await tap('Adicionar selecionados')
  await expectTexts(['Lista adicionada', 'Remover Itens'])
  // Only the ticked drill goes into the cart, though the list holds more products.
  expect(getCartLines()).toEqual([[1001, 1]])
  await tap('Remover Itens')
  await tap(grinder)
  await tap('Remover selecionados')
  await expectTexts(['Produto removido com sucesso', drill], [grinder])
  const codes = getList(elisa, 'Minha oficina')!.entries.map(({ product }) => product)
  // Compares just the first three codes, which show that the grinder is gone and the order is
  // kept.
  expect(codes.slice(0, 3)).toEqual([1001, 1006, 1011])
})

test('one button of a list puts all its products into the cart, the other removes the list, unless the customer undoes that', async () => {
  await openPageAs(elisa, 'FavoritesPage', { isMenuTab: false })
  await tap('Adicionar lista no carrinho')
  await expectTexts(['Lista adicionada', 'Almoxarifado'])
  expect(getCartLines()).toEqual([
    [1001, 1],
    [1010, 1],
  ])
  // Faked only now, so that the cart part above runs in real time. Just the timeouts are replaced;
  // other clocks go on as usual.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  // Registered at once, so the real timers come back even if a check below fails.
  onTestFinished(() => void vi.useRealTimers())
  const remove = () => {
    // Starts from the list's name and goes up to its row, since other lists on the page may have a
    // button with the same text.
    const list = within(getTop()).getByText('Almoxarifado').closest('li')!
    return act(() => void fireEvent.click(within(list).getByText(/^Remover/)))
  }
  await remove()
  await expectTexts(['Lista removida', 'Minha oficina'], ['Almoxarifado'])
  await act(async () => void (await vi.advanceTimersByTimeAsync(1500)))
  await act(() => void fireEvent.click(screen.getByText('Desfazer')))
  await expectTexts(['Almoxarifado'])
  // At least 6500 ms of faked time have now passed since the removal. A removal that was merely
  // delayed by the notice would have reached the service by then.
  await act(async () => void (await vi.advanceTimersByTimeAsync(5000)))
  expect(getList(elisa, 'Almoxarifado')).toBeDefined()
  // The second removal isn't undone, so this time the list has to disappear from the service.
  await remove()
  await vi.waitFor(() => expect(getList(elisa, 'Almoxarifado')).toBeUndefined())
})

test('a customer learns whether a product was removed from their list', async () => {
  const sockets = 'Jogo de Soquetes com Maleta 1/4" e 1/2" 94 Peças - Marteluz'
  const remove = async () => {
    await tap(`Opções de ${sockets}`)
    await tap('Remover')
    await tap('Confirmar')
  }
  await openPageAs(elisa, 'FavoriteSharedPage', { list: 88 })
  await expectTexts([sockets, 'Renomear'])
  // The status is 200 and only the body says that nothing was removed. A page that looked at the
  // status alone would report success.
  sandbox.answer('DELETE https://favorites.sandbox', 200, { results: { response: false } })
  await remove()
  await expectTexts(['Falha ao produto da lista', sockets])
  // Ends the prepared answer, so the same steps now reach the normal service and succeed.
  sandbox.heal()
  await remove()
  await expectTexts(['Produto removido com sucesso', 'Renomear'], [sockets])
})

test.each([
  ['Duplicar produto', 'Produto duplicado com sucesso', true],
  ['Mover produto', 'Produto foi movido com sucesso', false],
])('"%s" puts a product into another list', async (option, notice, staysInList) => {
  await openPageAs(elisa, 'FavoriteSharedPage', { list: 88 })
  await expectTexts([drill])
  await tap(`Opções de ${drill}`)
  await tap(option)
  await tap('Para depois')
  await tap('Atualizar')
  // After duplicating, the drill must still be shown in the open list; after moving, it must be
  // gone.
  await expectTexts([notice, 'Itens na lista', ...(staysInList ? [drill] : [])], staysInList ? [] : [drill])
  const hasDrill = (name: string) => getList(elisa, name)!.entries.some(({ product }) => product === 1001)
  // Gives [true, true] for duplicating and [true, false] for moving: the target has the drill in
  // both cases, and only the source differs.
  expect(['Para depois', 'Minha oficina'].map(hasDrill)).toEqual([true, staysInList])
})

test('a kit shows the price of each product and the total, and a new quantity changes both', async () => {
  await openPageAs(ana, 'BusinessDetailPage', { group: 3 })
  await tap('Acessórios (4)')
  await expectTexts([
    `${drill} Ref.: BRDR-129 2 Vlr. Unitário R$ 229,90 Vlr. Total R$ 459,80`,
    'ID LISTA: #12 7 PRODUTOS',
    'VALOR TOTAL: R$ 2.325,87 ou R$ 2.515,92 em 12 x R$ 209,66 no cartão',
  ])
  // One more drill at R$ 229,90 raises its line from 459,80 to 689,70 and the kit's total from
  // 2.325,87 to 2.555,77.
  await tap('Aumentar a quantidade')
  await expectTexts(['3 Vlr. Unitário R$ 229,90 Vlr. Total R$ 689,70', 'VALOR TOTAL: R$ 2.555,77'])
  await tap('ADICIONAR NO CARRINHO')
  await expectTexts(['Lista adicionada'])
  // the grinder of the kit is sold out
  expect(getCartLines()).toEqual([
    [1001, 3],
    [1010, 1],
    [1009, 10],
    [1011, 1],
    [1025, 3],
  ])
})

/**
 * The lines that the financing request must carry about the kit, in this order. A request for the
 * specialist carries none of them.
 */
const kitToFinance = [
  'Código Produto: 1020 - Nome: Rolo de Pintura Lã 23cm - Pintarol - Quantidade: 1',
  'Código Produto: 1014 - Nome: Luva de Segurança Nitrílica Tam. G - Botinar - Quantidade: 2',
  'Valor Total à vista dos produtos: R$ 51,70',
]

test.each([
  ['FINANCIAR MEU NEGÓCIO', 'HOTSITE – Monte seu Negócio – Financiar meu Negócio', kitToFinance],
  ['FALE COM O ESPECIALISTA', 'HOTSITE – Monte seu Negócio – Fale com o Especialista', []],
])('"%s" tells the store whom to call, and about what', async (button, subject, texts) => {
  await openPageAs(ana, 'BusinessDetailPage', { group: 4 })
  await expectTexts(['VALOR TOTAL: R$ 51,70'])
  await tap(button)
  await expectTexts(['Ana Souza Lima', '(11) 987654321'])
  // The form opens with the customer's own name and phone, so these values replace them, and the
  // message must contain the new ones.
  await fill('Seu Nome', 'Marcenaria Lima')
  await fill('Seu Telefone', '(21) 912345678')
  await tap('Ligue pra mim')
  await expectTexts(['Seus dados foram enviados com sucesso.'])
  // Takes the first incident, which has to be the one just sent. The row run before this one has
  // left its own incident with another subject.
  const [incident] = incidents
  expect(incident).toMatchObject({ subject, category: { id: 104 }, primaryContact: { contact: { id: 68_702 } } })
  // The ends of paragraphs become line breaks before the tags are dropped; the other way round,
  // the lines would run together. "<p>A</p><p>B</p>" becomes A and B on two lines, and the check
  // below then skips the first line.
  const lines = incident!.threads[0]!.text.replaceAll('</p>', '\n').replace(/<.*?>/g, '')
  expect(lines.trim().split('\n').slice(1)).toEqual(['Nome: Marcenaria Lima', 'Telefone: (21) 912345678', ...texts])
})

test('if a request for a call fails, the form keeps what the customer has typed', async () => {
  await openPageAs(ana, 'BusinessPage')
  await tap('FALE COM O ESPECIALISTA')
  await expectTexts(['Ana Souza Lima'])
  await fill('Seu Nome', 'Marcenaria Lima')
  sandbox.answer('/incidentResponse', 400)
  await tap('Ligue pra mim')
  await expectTexts(['Não foi possível'])
  // Leaves the failure message and returns to the form, which must not have been built anew with
  // the customer's own name.
  await act(goBack)
  await expectTexts(['Marcenaria Lima', 'Ligue pra mim'])
})

/** Returns the customer's own reviews, as the service has them. */
const fetchReviews = async (customer: number) => {
  const purchases: { avaliacao: object | null }[] = await fetchResults(
    'GET',
    `product.sandbox/avaliacao/cliente/${customer}?rpp=20`,
  )
  // Purchases without a review have null here and drop out, so an index counts reviews and not
  // purchases: [a, null, b] becomes [a, b].
  return purchases.flatMap(({ avaliacao }) => avaliacao ?? [])
}

/**
 * Used both to find the fields and as keys of the values to type, so a changed label has to be
 * changed only here.
 */
const [titleLabel, textLabel, videoLabel] = ['Título, resuma a sua opinião', 'Conte-nos mais sobre o produto', 'Adicionar vídeo']

// Each customer has bought the same number of products, and has the same reviews. The tests use different customers.
test.each([
  [
    'text',
    ana,
    2,
    ['MOTIVOS DO TEXTO', 'O texto fala da entrega, não do produto.'],
    ['VÍDEO'],
    { [titleLabel]: 'Leve e precisa', [textLabel]: 'Cabe no bolso, e as medidas não se apagam com o uso.' },
    { titulo: 'Leve e precisa', textoAvaliacao: 'Cabe no bolso, e as medidas não se apagam com o uso.', urlVideo: '' },
  ],
  [
    'video',
    elisa,
    3,
    ['MOTIVOS DO VÍDEO', 'O vídeo tem menos de 30 segundos.'],
    ['TEXTO'],
    { [videoLabel]: 'https://youtu.be/torvale2' },
    { titulo: 'Bom produto', urlVideo: 'https://youtu.be/torvale2' },
  ],
])(
  'a customer learns why their %s was rejected, and sends a new one',
  async (_, customer, position, texts, others, fields, review) => {
    await openPageAs(customer, 'MyAssessmentsPage', {})
    await tap('Avaliados (4)')
    await expectTexts(['Para Avaliar (10)'])
    // The text must match in full, so the tab "Avaliados (4)" isn't counted. Position 2 is the
    // third review, and the same position is used on the service's answer below, which relies on
    // both having the same order.
    await act(() => within(getTop()).getAllByText('Avaliado')[position]!.click())
    await tap('Ver motivos de reprovação')
    await expectTexts(texts, others)
    await tap('Refazer avaliação')
    await expectTexts(['Enviar avaliação'])
    // Fills only the rejected part. For the video this leaves the title alone, and the review must
    // still arrive with "Bom produto".
    for (const [label, text] of Object.entries(fields)) await fill(label, text)
    await tap('Enviar avaliação')
    await expectTexts(['Avaliação alterada com sucesso'])
    expect((await fetchReviews(customer))[position]).toMatchObject(review)
  },
)

test('a review arrives with each text in its field, and the tips say what it earns', async () => {
  // Uses a customer of its own, as the rows above depend on the number and order of the other
  // customers' reviews.
  await openPageAs(bruno, 'MyAssessmentsPage', {})
  await tap('Avaliar agora')
  await tap('Veja dicas para escrever ótimas críticas')
  await expectTexts(['Avaliação escrita: 50 pontos', 'Avaliação em vídeo: 200 pontos'])
  await tap('Fechar')
  await expectTexts(['Quantas estrelas'])
  await tap('4 estrelas')
  await fill(titleLabel, 'Forte e leve')
  await fill(textLabel, 'Corta a grama alta sem parar, e liga na primeira puxada.')
  await fill(videoLabel, 'https://youtu.be/torvale')
  await tap('Enviar avaliação')
  await expectTexts(['Avaliação inserida com sucesso'])
  // The new review comes first in the answer. Three different texts show that no field was swapped
  // with another.
  expect((await fetchReviews(bruno))[0]).toMatchObject({
    nota: 4,
    titulo: 'Forte e leve',
    textoAvaliacao: 'Corta a grama alta sem parar, e liga na primeira puxada.',
    urlVideo: 'https://youtu.be/torvale',
  })
})

test('the guarantees that were bought with an order, with their prices', async () => {
  await openPageAs(ana, 'MyGuaranteesPage')
  await expectTexts(['N° Pedido 9104209 R$ 19,90'])
  await tap('9104209')
  // The order's page lists the product and its guarantee separately, each with its own price.
  await expectTexts([
    'Nº pedido 9104209',
    'Furadeira de Impacto 3/8" 500W 110V - KVO 1 Unidade - R$ 199,90',
    'Garantia estendida 12 meses - R$ 19,90',
  ])
})

test('a campaign page shows the former and the exclusive price, and opens the product at the exclusive one', async () => {
  const sockets = 'Jogo de Soquetes com Maleta 1/4" e 1/2" 94 Peças - Marteluz'
  await openPageAs(undefined, 'PplHotSitePage', { id: 'ofertas-exclusivas' })
  await expectTexts([`${sockets} De: R$ 489,90 R$ 416,42`])
  await tap(sockets)
  // The former price must be gone here, as the product was opened with the exclusive offer and not
  // just by its number.
  await expectTexts(['Preço exclusivo', 'R$ 416,42'], ['R$ 489,90'])
})
