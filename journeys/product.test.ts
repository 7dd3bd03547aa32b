import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { sandbox } from '#sandbox/index'
import { openShop } from './shop'

const shop = openShop()

/**
 * The name must match in full and the page must be active, so 'Carrinho, 1 unidade' can't be met
 * by a button with 11 units or by one on a covered page.
 */
const button = (page: Page, name: string) => page.locator('[data-page]:not([inert])').getByRole('button', { name, exact: true })

test('a customer finds a product, and a double tap adds it to the cart only once', async () => {
  const page = await shop.visit('/busca?q=furadeira')
  await page.locator('article h3 button').first().tap()
  await page.locator('[data-page=ProductDetailPage] main').getByRole('button', { name: 'Comprar', exact: true }).tap()
  // a screen reader reads out only the dialog's name, so that must contain the voltage
  const question = page.getByRole('dialog', { name: /^Confirmação de voltagem .* \d+V / })
  // The second click comes before the first can have been answered. If both counted, the cart
  // would show two units and the last wait would fail.
  await question.getByRole('button', { name: 'Adicionar', exact: true }).dblclick()
  await page.getByText('Adicionado ao carrinho').waitFor()
  await page.getByRole('button', { name: 'Fechar' }).tap()
  await button(page, 'Carrinho, 1 unidade').waitFor()
})

test('the pictures of a product continue with the first after the last, also if the width isn’t a whole number of pixels', async () => {
  const page = await shop.visit('/produto/1001')
  // A width of 411.43 makes the scroll positions fall between whole pixels, where a comparison for
  // exact equality would miss the end of the row.
  await page.addStyleTag({ content: '[data-page] { width: 411.43px }' })
  const row = page.getByLabel('Fotos do produto').locator('ul')
  // Gives the place in the row, counted from 0. Rounding absorbs the fractions: 411 / 411.43 is
  // 0.999 and gives 1, and 1234 / 411.43 is 2.999 and gives 3.
  const getShownPicture = () => row.evaluate(({ scrollLeft }) => Math.round(scrollLeft / 411.43))
  // The browser limits this to the furthest possible position. Reaching the end must lead to place
  // 1, and reaching the start, below, to place 3.
  await row.evaluate(element => element.scrollTo({ left: element.scrollWidth }))
  await expect.poll(getShownPicture).toBe(1)
  await row.evaluate(element => element.scrollTo({ left: 0 }))
  await expect.poll(getShownPicture).toBe(3)
})

test('dangerous parts of a seller’s description are removed', async () => {
  // Each entry holds the HTML as written and as it should be shown; an entry with one text must
  // stay unchanged. Addresses that must not be loaded contain `/ping`, which the check of the
  // requests relies on. '/pictures/../ping?folder' begins like an address of the store's pictures,
  // but resolves to '/ping?folder', so comparing only the beginning of the text isn't enough.
  const parts = [
    ['a<script>document.title = "!"</script>', 'a'],
    ['<p onclick="document.title = 1">b</p>', '<p>b</p>'],
    ['<a href="javascript:document.title = 1" ping="/ping?link">c</a>', 'c'],
    ['<div style="position:fixed;inset:0;background:url(/ping?style)" class="page" id="app">d</div>', '<div>d</div>'],
    ['<style>body { display: none }</style>', ''],
    ['<form action="/ping?form"><input name="senha">e</form>', 'e'],
    ['<iframe src="/ping?frame"></iframe><svg><image href="/ping?svg"/></svg>', ''],
    ['<img src="/ping?picture" onerror="document.title = 1"><img src="/pictures/../ping?folder">', ''],
    ['<img srcset="/ping?set 1x" src="/pictures/IMAGENS/1001-1.svg">', '<img src="/pictures/IMAGENS/1001-1.svg">'],
    ['<table><tbody><tr><th>Peso</th><td>2 kg</td></tr></tbody></table>'],
    // with 60 rows of such cells, the browser would be busy for half a minute
    [
      '<table><tbody><tr><td colspan="9000" rowspan="3">f</td></tr></tbody></table>',
      '<table><tbody><tr><td colspan="50" rowspan="3">f</td></tr></tbody></table>',
    ],
  ] as const
  sandbox.answer('GET https://product.sandbox/produto/1024?', 200, {
    results: { id: 1024, idSku: 1, nome: 'Refletor', fichaTecnica: parts.map(([written]) => written).join('') },
  })
  const page = await shop.visit('/produto/1024')
  const requests: string[] = []
  page.on('request', request => requests.push(request.url()))
  // a key instead of a tap, because content that arrives late could move the button
  await button(page, 'Descrição do produto').press('Enter')
  // The one table cell with '2 kg' leads to its table, and the table's parent holds the whole
  // description.
  const sheet = page.getByText('2 kg').locator('xpath=ancestor::table/..')
  // The default value takes the written text where no second one is given. The parts are joined
  // without a gap, so anything left over between them would also fail.
  expect(await sheet.innerHTML()).toBe(parts.map(([written, shown = written]) => shown).join(''))
  expect(requests.filter(address => address.includes('/ping'))).toEqual([])
  // The scripts in the parts would set the title to '!' or '1', so the usual title shows that none
  // of them ran.
  expect(await page.title()).toBe('Descrição do produto | Torvale')
})

test('the store’s pictures in a description are loaded over https, also if their addresses begin with "http:" or "//"', async () => {
  // The first two are on the host that the page is told to use, and get `https:` in front. The
  // third is on another host and must be missing from the result.
  const pictures = ['http://fotos.example/1.jpg', '//fotos.example/2.jpg', 'http://outra.example/3.jpg']
  sandbox.answer('GET https://product.sandbox/produto/1024?', 200, {
    results: { id: 1024, idSku: 1, nome: 'Refletor', fichaTecnica: pictures.map(address => `<img src="${address}">`).join('') },
  })
  const page = await shop.openWindow()
  // unlike the stand-ins, the real store has its pictures on a host of their own
  await page.route('**/produto/1024', async route => {
    const html = await (await route.fetch()).text()
    // Changes the setting in the delivered HTML, before the app reads it. If this exact text
    // weren't there, `replace` would change nothing and the expected addresses wouldn't appear.
    const body = html.replace('"IMAGE_HOST":"/pictures"', '"IMAGE_HOST":"https://fotos.example"')
    await route.fulfill({ contentType: 'text/html', body })
  })
  await page.goto(`${shop.address}/produto/1024`)
  await button(page, 'Descrição do produto').press('Enter')
  const description = page.locator('[data-page=DescriptionproductPage] img')
  const getAddresses = () => description.evaluateAll(images => images.map(image => image.getAttribute('src')))
  await expect.poll(getAddresses).toEqual(['https://fotos.example/1.jpg', 'https://fotos.example/2.jpg'])
})

test('content that arrives late above the ratings doesn’t move them, and appears when the customer scrolls back', async () => {
  // Held before the visit, so that this block is still missing when the position of the ratings is
  // noted.
  const release = sandbox.hold('/comprejunto')
  const page = await shop.visit('/produto/1015')
  const ratings = page.getByRole('heading', { name: 'Avaliações' })
  // ratings are drawn only when the customer gets near them, and content above may still push them down
  await expect
    .poll(async () => {
      await page.getByRole('region', { name: 'Avaliações' }).scrollIntoViewIfNeeded()
      return ratings.count()
    })
    .toBe(1)
  await ratings.scrollIntoViewIfNeeded()
  const position = await ratings.boundingBox()
  // Counts the elements beside and above the ratings in the same `main`, so a new block is noticed
  // even though it is out of view.
  const blocks = ratings.locator('xpath=ancestor::main/div/*')
  const before = await blocks.count()
  await release()
  // The late block must have been added before the boxes are compared, or an unchanged position
  // would mean nothing.
  await expect.poll(() => blocks.count()).toBeGreaterThan(before)
  expect(await ratings.boundingBox()).toEqual(position)

  await page.getByRole('heading', { name: 'Martelo' }).scrollIntoViewIfNeeded()
  await page.getByRole('heading', { name: 'Compre junto' }).waitFor()
})
