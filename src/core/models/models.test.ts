/*
 * Checks how the models turn loosely typed records into values that the app can rely on. The tests
 * feed small records to the readers and compare only the fields that matter to the case, often
 * with a fallback that can't be mistaken for a value that was read. The models build their results
 * from the record alone, except that express delivery also follows a shared setting, which is why
 * the product card tests reset it.
 */
import { afterEach, describe, expect, test } from 'vitest'
import { Data } from '#/appConfig/Data'
import { Answer } from '#/core/repository/http'
import { AddressModel } from './AddressModel'
import { GuaranteesModel } from './GuaranteesModel'
import { InstallmentsModel } from './InstallmentsModel'
import { PayloadStatusWebSocketModel } from './PayloadStatusWebSocketModel'
import { PhoneModel } from './PhoneModel'
import { ProductCardModel } from './ProductCardModel'
import { toHttpsPictureUrl } from './pictureUrls'
import { read } from './read'
import { UserModel } from './UserModel'
import { VoltageModel } from './VoltageModel'

describe('read()', () => {
  test('accepts numbers as numbers or text', () => {
    const values = { a: 199.9, b: '199.90', c: '199,90', d: '', e: null, f: '12', g: 12.5, h: '1.199,90', i: '9,9,9' }
    const { decimal, integer } = read(values)
    // The fallback of -1 tells an unreadable value from a real 0. A comma is the decimal sign, and
    // in "1.199,90" the dot only groups the thousands.
    expect(['a', 'b', 'c', 'h'].map(key => decimal(key, -1))).toEqual([199.9, 199.9, 199.9, 1199.9])
    expect(['d', 'e', 'i'].map(key => decimal(key, -1))).toEqual([-1, -1, -1])
    // 12.5 is neither rounded nor cut: a number with a fraction gives the fallback.
    expect(['f', 'g', 'd'].map(key => integer(key, -1))).toEqual([12, -1, -1])
    // The number of instalments is missing here, so it gets the model's own default of 1.
    expect(InstallmentsModel.fromJson({ valorParcela: '10.5' })).toMatchObject({ quantidadeParcelas: 1, valorParcela: 10.5 })
  })

  test('removes the spaces around a text, with which some databases fill it up', () => {
    const { text, code, requiredCode } = read({ tipoPessoa: 'F ', uf: '  ', numero: ' 12 ', id: ' ' })
    expect([text('tipoPessoa'), text('uf'), code('numero')]).toEqual(['F', '', '12'])
    // Nothing is left of this id once its spaces are gone, so it counts as missing.
    expect(() => requiredCode('id')).toThrow()
  })

  test('accepts all forms of yes and no', () => {
    const { flag } = read({
      a: true,
      b: 'true',
      c: 'TRUE',
      d: 1,
      e: '1',
      f: false,
      g: 'false',
      h: 0,
      i: '0',
      j: null,
      k: 'constructor',
    })
    expect([...'abcde'].map(key => flag(key))).toEqual([true, true, true, true, true])
    // With true as the fallback, a false result proves that the value itself was read.
    expect([...'fghi'].map(key => flag(key, true))).toEqual([false, false, false, false])
    // `j` is null and `l` isn't in the record at all. "constructor" is a name that plain objects
    // inherit, so looking it up in one without care would find something.
    expect([...'jkl'].map(key => flag(key, null))).toEqual([null, null, null])
  })

  // Each case has a `results` value and the list expected from it. Undefined means that no list is
  // found, as with two lists, where neither can be preferred.
  test.each([
    ['a page of the list', { conteudo: [{ id: 1 }], pagina: 1, total: 1 }, [{ id: 1 }]],
    ['an empty page', { conteudo: [], pagina: 1, total: 0 }, []],
    ['a refusal', { response: false, message: 'Erro', validacoes: [] }, undefined],
    ['an answer that only complains', { message: 'Erro', validacoes: [] }, undefined],
    ['an empty list beside complaints', { response: true, value: [], validacoes: [] }, []],
    ['two lists', { um: [], dois: [] }, undefined],
    ['a record', { conteudo: [], endereco: {} }, undefined],
  ])('finds the list in %s', (_, results, list) => {
    // The same answer goes through `Answer` and through `read`, which must agree. They differ only
    // in how they report that there is no list: undefined from the first, the given null from the
    // second.
    const answer = new Answer(200, new TextEncoder().encode(JSON.stringify({ results })))
    expect(answer.parseList('results', json => json)).toEqual(list)
    expect(read({ results }).list('results', json => json, null)).toEqual(list ?? null)
  })

  test('leaves out list entries without a required field, but throws other errors', () => {
    // The second voltage lacks its `id` and the warranty its `periodo`, which both models require.
    const { list } = read({ tensao: [{ id: 7, tensao: '220V Bivolt' }, { tensao: '110V' }], garantias: [{ idGarantia: 1 }] })
    expect(list('tensao', VoltageModel.fromJson)).toEqual([{ id: 7, tensao: '220V Bivolt' }])
    expect(list('garantias', GuaranteesModel.fromJson)).toEqual([])
    // A syntax error isn't a missing field, so it must reach the caller instead of silently
    // shortening the list.
    expect(() => list('tensao', () => JSON.parse('{'))).toThrow(SyntaxError)
  })
})

// A case without a second list expects the names unchanged. Cut at the first space, "Bateria 12V"
// and "Bateria 20V" would both become "Bateria", and the customer couldn't tell them apart.
test.each([
  [
    ['110V', '220V Bivolt'],
    ['110V', '220V'],
  ],
  [['Bateria 12V', 'Bateria 20V'], undefined],
])('the names of the voltages %j are shortened only if they stay different', (written, shown = written) => {
  const voltages = written.map((tensao, id) => ({ id, tensao }))
  expect(VoltageModel.shortenNamesIfUnique(voltages).map(({ tensao }) => tensao)).toEqual(shown)
})

describe('customer', () => {
  // The double space in the name checks that no empty word gets in, and the numeric `telefone`
  // that a number is read as text.
  const person = { tipoPessoa: 'F', nome: 'Maria  Aparecida da Silva', ddd: '11', telefone: 987654321, cpfCnpj: '52998224725' }

  test('a person', () => {
    // This person has no mobile number, so the mobile fields repeat the landline and its area
    // code.
    expect(UserModel.fromJson(person)).toMatchObject({
      firstName: 'Maria',
      phonePersonalized: '(11) 98765-4321',
      dddCellPhone: '11',
      cellPhone: '987654321',
      documentPersonalized: '529.982.247-25',
      documentNF: '',
      unreadNotifications: -1,
    })
  })

  test('has a mobile number besides the landline, and may have named somebody else who receives the invoices', () => {
    const notaFiscal = {
      nome: 'Rui Lima',
      cpf: '11144477735',
      ddd: '19',
      telefone: '33334444',
      inscricaoEstadual: '110042490114',
    }
    const mobile = { dddCelular: '21', celular: '999887766' }
    // Only the recipient is a rural producer. Together with the different names and numbers, this
    // shows that the two records aren't mixed up.
    expect(
      UserModel.fromJson({ ...person, ...mobile, rgIe: '7', notaFiscal: { ...notaFiscal, produtorRural: true } }),
    ).toMatchObject({
      name: 'Maria  Aparecida da Silva',
      phone: '987654321',
      dddCellPhone: '21',
      cellPhone: '999887766',
      document: '52998224725',
      rgIE: '7',
      ruralProducerBit: false,
      nameNF: 'Rui Lima',
      documentNFPersonalized: '111.444.777-35',
      dddNF: '19',
      phoneNF: '33334444',
      ieNF: '110042490114',
      ruralProducerNF: true,
    })
  })

  test.each([
    ['F', true],
    ['f', true],
    ['j', false],
  ])('of the type "%s" is a person: %s', (tipoPessoa, isPerson) => {
    const user = UserModel.fromJson({ ...person, tipoPessoa })
    // The type is put into capitals before it is compared, so "f" is a person as well.
    expect(user).toMatchObject({ isPerson, typePerson: isPerson ? 'F' : 'J' })
  })

  test('a company has the name of its buyer', () => {
    // `nome` is still set to Maria, but a company takes its `newName` from the buyer. Its document
    // gets no mask, since the only one applied is that for a person's CPF.
    const company = UserModel.fromJson({ ...person, tipoPessoa: 'J', nomeComprador: 'Rui' })
    expect(company).toMatchObject({ newName: 'Rui', documentPersonalized: '' })
  })

  test('a customer without any data has empty texts', () => {
    // `phonePersonalized` stays an empty text because the `&&` chain stops at the missing area
    // code, before anything is formatted.
    expect(UserModel.fromJson({})).toMatchObject({
      firstName: '',
      phonePersonalized: '',
      affiliatePartnerId: '',
      mainAddress: undefined,
    })
  })

  test('the main address changes with the list of addresses', () => {
    const user = UserModel.fromJson(person)
    // The address is assigned after the customer was built. `mainAddress` is a getter that
    // searches the current list, so it needs no update of its own.
    user.addresses = [{}, { id: 2, bitPrincipal: true }].map(AddressModel.fromJson)
    expect(user.mainAddress?.id).toBe(2)
    user.addresses = []
    expect(user.mainAddress).toBeUndefined()
  })
})

test.each([
  ['http://fotos.example/a.jpg', 'https://fotos.example/a.jpg'],
  ['HTTP://fotos.example/a.jpg', 'https://fotos.example/a.jpg'],
  ['//fotos.example/a.jpg', 'https://fotos.example/a.jpg'],
  ['https://fotos.example/a.jpg?de=http://loja.example'],
  // the app's own server has no https, and may send the pictures during development
  [`http://${location.host}/pictures/a.jpg`],
  [`//${location.host}/pictures/a.jpg`],
  ['/pictures/a.jpg'],
  [''],
])('the picture at %j is loaded over https, unless it comes from the app’s own server', (address, expected = address) => {
  expect(toHttpsPictureUrl(address)).toBe(expected)
})

test('a phone number is split after its area code', () => {
  // The punctuation goes first; otherwise the first two characters would be "(1" instead of "11".
  expect(PhoneModel.fromText('(11) 98765-4321')).toEqual({ ddd: '11', telefone: '987654321' })
})

describe('product card', () => {
  // The setting is shared, so a test that turned it on would otherwise change the results of the
  // tests after it.
  afterEach(() => {
    Data.genericConfig.habilitaEntregaZuno = false
  })

  // A stock of 1 is the lowest that counts as available.
  const storeJson = {
    codProduto: 7,
    produto: 'Furadeira',
    foto1: 'a.jpg',
    billetPrice: 90,
    estoque: 1,
    entregaZuno: true,
    descontoPromocao: 12.7,
  }
  // The `id` is a text and the `sku` a number, the opposite of what the card holds, so both must
  // be converted. There are only two categories, which leaves the sector empty.
  const searchJson = {
    id: '7',
    name: 'Furadeira',
    price: 90,
    oldPrice: 100,
    status: 'AVAILABLE',
    images: { default: '//fotos.example/a.jpg' },
    installment: { count: 10, price: 9.9 },
    skus: [{ sku: 77, sellers: [{ name: 'Oficina Sul' }] }],
    categories: [{ name: 'Ferramentas' }, { name: 'Furadeiras' }],
    details: { bitFreteGratis: [true], entregaZuno: true },
    specs: { volts: ['110V'] },
  }

  test('from the store’s service', () => {
    const product = ProductCardModel.fromJson({ ...storeJson, oldPrice: '100' }, 'sector')
    expect(product).toMatchObject({
      code: 7,
      inStock: true,
      seller: 'KVO',
      discount: '12.7',
      oldPriceNumber: 100,
    })
    // Only the end is compared, because the host depends on `Environment`.
    expect(product.image).toMatch(/\/256\/a\.jpg$/)
  })

  test('from the search service', () => {
    expect(ProductCardModel.fromJson(searchJson, 'search')).toMatchObject({
      code: 7,
      image: 'https://fotos.example/a.jpg',
      billetPrice: 90,
      installmentPaymentQuantity: 10,
      installmentPaymentValue: 9.9,
      inStock: true,
      bitFreteGratis: true,
      idSku: '77',
      seller: 'Oficina Sul',
      categoryDescript: 'Ferramentas',
      subcategoryName: 'Furadeiras',
      sectorName: '',
      discount: '10',
      oldPriceNumber: 100,
      specs: { volts: ['110V'] },
    })
    // The same record gives no `specs` for a seller's page, although it contains them.
    expect(ProductCardModel.fromJson(searchJson, 'seller').specs).toBeUndefined()
  })

  test('has express delivery only if the store has turned it on', () => {
    // A function, because the setting is read while a card is built: the cards must be made again
    // after it changes.
    const flags = () =>
      [ProductCardModel.fromJson(storeJson, 'sector'), ProductCardModel.fromJson(searchJson, 'search')].map(
        p => p.expressDelivery,
      )
    expect(flags()).toEqual([false, false])
    Data.genericConfig.habilitaEntregaZuno = true
    expect(flags()).toEqual([true, true])
  })

  test('a product without an id has the code 0', () => {
    expect(ProductCardModel.fromJson({}, 'search')).toMatchObject({
      code: 0,
      installmentPaymentValue: 0,
      installmentPaymentQuantity: null,
    })
  })

  // The leading space of " Sudeste" is expected, as the text is cut directly after the hyphen.
  test.each([
    ['FRETE GRÁTIS - Sudeste', ' Sudeste'],
    ['Frete por conta da loja', ''],
    [null, ''],
  ])('the text %j about free delivery contains the region %j', (freteGratis, region) => {
    expect(ProductCardModel.create({ freteGratis }).freeShippingRegion).toBe(region)
  })

  test('an old price that is not a number counts as 0', () => {
    expect(ProductCardModel.create({ discount: '5', oldPrice: 'x' }).oldPriceNumber).toBe(0)
    // Without a discount, even a valid old price of 100 is ignored.
    expect(ProductCardModel.create({ discount: '', oldPrice: '100' })).toMatchObject({ oldPriceNumber: 0 })
  })
})

// "Ativo" isn't matched by the exact search for the important statuses. It becomes "ATIVO" only
// because both payments have the same status.
test.each([
  [[], '', false],
  [['APROVADO'], 'APROVADO', false],
  [['Ativo', 'Ativo'], 'ATIVO', false],
  [['AUTORIZADO', 'CANCELADO'], 'CANCELADO', true],
  [['AUTORIZADO', 'ATIVO'], 'ATIVO', false],
  [['APROVADO', 'EM PROCESSAMENTO'], 'APROVADO,EM PROCESSAMENTO', false],
])('payments with the statuses %j have the common status %j', (statuses, paymentStatus, hasErrorWithCreditCardPayment) => {
  // All payments are by card, so the error flag depends on "CANCELADO" alone. The brand "Visa" in
  // mixed case checks that it is put into capitals before the icon is looked up.
  const payments = statuses.map(status => ({ paymentType: 'CC', status, brand: 'Visa' }))
  const message = PayloadStatusWebSocketModel.fromJson({ data: { payments } })
  expect(message).toMatchObject({ paymentStatus, hasErrorWithCreditCardPayment })
  for (const payment of message.results.payments) expect(payment.brandIcon).toBe('visa')
})
