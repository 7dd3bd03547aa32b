/*
 * Turns raw order JSON into an order with `OrderDetailModel.fromJson` and checks the titles,
 * addresses, company and store that `getOrderAddresses` returns for it. Each case runs twice on
 * the same order: for a company, where the whole result must match, and for a person, where the
 * company's name must not appear.
 */
import { expect, test } from 'vitest'
import { OrderDetailModel } from './OrderDetailModel'
import { getOrderAddresses } from './orderAddresses'

const company = 'Obras Ltda'
const home = { endereco: 'Rua Home', complemento: 'ap. 3', retiraCD: false }
const pickup = { endereco: 'Rua Pickup', complemento: 'loja 2', retiraCD: true, nomeEstabelecimento: 'Loja Norte' }
/**
 * With null, the delivery is neither a pickup nor sent home, so the delivery title appears without
 * complement or company.
 */
const unknown = { endereco: 'Rua Unknown', retiraCD: null }
const carriedHome = { ...pickup, compradoNaLoja: true }
/**
 * The empty `retiraTransferencia` is enough to count as transfer info, which the split case needs.
 */
const sentFromStore = { ...home, compradoNaLoja: true, retiraTransferencia: {} }
const inStore = { unidadeDeNegocio: 'Loja Paulista', canalDeVenda: 'Paulista' }
const byPhone = { unidadeDeNegocio: 'Televendas' }

const atHome = 'ENDEREÇO PARA ENTREGA:'
const atStore = 'PEDIDO EFETUADO EM NOSSA LOJA:'

test.each([
  ['a delivery', undefined, [home], [[atHome, 'Rua Order', 'fundos', company]]],
  ['a pickup', undefined, [pickup], [['ENDEREÇO PARA RETIRADA:', 'Rua Order', '', undefined, 'Loja Norte']]],
  ['a delivery that may be a pickup', undefined, [unknown], [[atHome, 'Rua Order', '']]],
  ['a purchase in a store', inStore, [carriedHome], [[atStore, 'Rua Order', '', company]]],
  ['a purchase by phone', byPhone, [sentFromStore], [['PEDIDO EFETUADO EM NOSSO TELEVENDAS', 'Rua Order', 'fundos', company]]],
  [
    'a purchase in a store, partly sent home',
    inStore,
    [carriedHome, sentFromStore],
    [
      [atHome, 'Rua Home', 'ap. 3'],
      [atStore, 'Rua Pickup', 'loja 2', company, 'Paulista'],
    ],
  ],
])('the addresses of %s', (_, dadosVendedor, entregas, expected) => {
  // This street differs from those of the deliveries, so a result shows whether the order's or a
  // delivery's address was used.
  const enderecoEntrega = { endereco: 'Rua Order', complemento: 'fundos', nomeRazaoSocial: company }
  const order = OrderDetailModel.fromJson({ codPedido: 1, enderecoEntrega, dadosVendedor, entregas })
  const describeAddresses = (isCompany: boolean) =>
    getOrderAddresses(order, isCompany).map(({ title, address, company, store }) => [
      title,
      address.street,
      address.complement,
      company?.name,
      store,
    ])
  // `toEqual` compares the lengths of arrays, so shorter rows are filled up to five fields with
  // undefined.
  expect(describeAddresses(true)).toEqual(expected.map(row => Object.assign(Array(5).fill(undefined), row)))
  expect(describeAddresses(false).flat()).not.toContain(company)
})
