import { afterEach, beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest'
import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { WithdrawalModal } from '#/checkout/components/bottomCheckout/WithdrawalModal'
import { CheckoutController } from '#/checkout/controllers/CheckoutController'
import { drill, hammer, line } from '#/checkout/controllers/fixtures'
import type { CartProductModel } from '#/core/models/CartProductModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { dialogs } from '#/routes/dialogs'
import { getLoadedPage, pop, push, replaceAll, stack } from '#/routes/stack'
import { getAddress } from '#/user/controllers/customerLoaders'
import { UserController } from '#/user/controllers/UserController'
import { findCart } from '#sandbox/checkout/carts'
import { sandbox } from '#sandbox/index'
import { loadCart } from '../cart/loadCart'
import { findStepToRedo } from '../operations/deliveryChoice'
import { OrderSelectDeliveryController, selectPickupStore } from './OrderSelectDeliveryController'

const ana = 1001
const bruno = 1003
const hugo = 1010
const compressor = 22500
const workbench = 16600

let notices: string[]
let controller: OrderSelectDeliveryController
const pages = () => stack.entries.map(({ name }) => name)
const checkout = () => scope.checkoutController
// the code of a form may be on its way
const loaded = () => vi.waitFor(() => expect(controller.isLoading).toBe(false), 4000)
const held = () => findCart(checkout().checkoutId)!.delivery!

beforeEach(() => {
  localStorage.clear()
  dialogs.list = []
  notices = []
  Data.genericConfig.habilitaEntregaZuno = true
  vi.spyOn(OurSnackbar, 'snackBarOf').mockImplementation((_, text) => void notices.push(text))
})

afterEach(() => controller.dispose())

/** From the cart to the delivery step. */
async function open(customer: number, products: (number | CartProductModel)[], prepare = () => {}) {
  scope.userController = new UserController()
  await scope.userController.signIn(customer)
  scope.checkoutController = new CheckoutController()
  for (const product of products) await checkout().addProductToCart(typeof product === 'number' ? line(product) : product)
  void replaceAll('CartPage')
  void push('OrderSelectDeliveryPage')
  prepare()
  controller = new OrderSelectDeliveryController(stack.top!.id)
  await loaded()
}

const chooseOption = (isWished: (option: NonNullable<typeof controller.selectedOption>) => boolean) =>
  controller.selectOption(checkout().resumeOrderModel!.deliveryOptions.findIndex(isWished) + 1)

describe('what is shown is what the service holds when the payment begins', () => {
  test.each<[string, number[], () => void]>([
    ['the ordinary delivery', [drill], () => {}],
    ['several deliveries', [drill, compressor], () => {}],
    ['all in one delivery', [drill, compressor], () => chooseOption(option => option.isAlternativeOption)],
    ['express', [hammer], () => chooseOption(option => option.optionZuno)],
    ['a store', [drill], () => selectPickupStore(checkout().pickupEstablishments[0]!)],
    ['a store, with fewer instalments than a delivery', [hammer], () => selectPickupStore(checkout().pickupEstablishments[0]!)],
    ['a store, where the longest plan bears interest', [workbench], () => selectPickupStore(checkout().pickupEstablishments[0]!)],
    ['a store, with two ways to deliver', [drill, compressor], () => selectPickupStore(checkout().pickupEstablishments[0]!)],
    [
      'a delivery after a store',
      [drill, compressor],
      () => {
        selectPickupStore(checkout().pickupEstablishments[0]!)
        controller.selectOption(1)
      },
    ],
  ])('%s', async (_, products, choose) => {
    await open(ana, products)
    choose()
    const { shipping, cash, deadline, plan } = controller.totals
    await controller.funcContinue()
    expect(pages()).toEqual(['CartPage', 'OrderSelectDeliveryPage', 'Paymentpage'])
    expect(checkout().shippingValue).toBeCloseTo(shipping)
    expect(checkout().totalValue).toBeCloseTo(cash)
    expect(checkout().totalValueDeadline).toBeCloseTo(deadline)
    // a wrong number of instalments is worse than none
    if (plan) expect(checkout().resumeOrderModel!.interestFreePlan).toMatchObject(plan)
    expect(held().value).toBeCloseTo(shipping)
    expect(notices).toEqual([])
  })

  test('the choice before is gone when the customer is back', async () => {
    await open(ana, [drill, compressor])
    chooseOption(option => option.isAlternativeOption)
    await controller.funcContinue()
    pop()
    await controller.onReturn()
    expect(checkout()).toMatchObject({ alternativeOption: false, shippingValue: 47.97 })
    selectPickupStore(checkout().pickupEstablishments[0]!)
    await controller.funcContinue()
    pop()
    await controller.onReturn()
    expect(checkout()).toMatchObject({ establishmentPickup: null, pickupSelected: false, shippingValue: 47.97 })
    expect(held().storeId).toBeNull()
  })
})

test('a product that can come in two deliveries is still the same cart if the chosen one brings all of it', async () => {
  const { fetch } = globalThis
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (address, init) => {
    const answer = await fetch(address, init)
    if (!String(address).includes('screen=opcoes-entrega')) return answer
    const json = await answer.json()
    const [delivery] = json.results.entregas
    const [item] = delivery.itens
    json.results.entregas = [1, item.quantity - 1].map(quantity => ({ ...delivery, itens: [{ ...item, quantity }] }))
    return Response.json(json)
  })
  onTestFinished(() => void vi.mocked(globalThis.fetch).mockRestore())
  await open(ana, [line(drill, 4)])
  expect(checkout().resumeOrderModel!.items).toHaveLength(2)
  await controller.funcContinue()
  expect([pages().at(-1), findStepToRedo(checkout())]).toEqual(['Paymentpage', undefined])
})

test('after a look at the cart, which a message has opened, there is something to choose again', async () => {
  await open(ana, [drill])
  await loadCart()
  expect(controller.isReady).toBe(false)
  await controller.onReturn()
  expect(controller.isReady).toBe(true)
})

test.each([
  ['emptied', () => findCart(checkout().checkoutId)!.lines.splice(0)],
  ['gone', () => sandbox.answer('/carrinho/produto/checkout/v2', 404, { message: 'Carrinho não encontrado' })],
])('a cart that is %s elsewhere leads back to its page, which tells', async (_, change) => {
  await open(ana, [drill], () => void change())
  expect([pages(), notices]).toEqual([['CartPage'], []])

  sandbox.heal()
  await open(ana, [drill])
  change()
  await controller.funcContinue()
  expect(pages()).toEqual(['CartPage'])
})

describe('the way on stays closed', () => {
  const resume = '/carrinho/produto/checkout/v2'

  test.each([
    ['no connection', () => sandbox.drop(resume)],
    ['a lost reply', () => sandbox.lose(resume)],
    ['a status other than 200', () => sandbox.answer(resume, 500)],
  ])('%s while the choice is saved, and while the options are loaded', async (_, fail) => {
    await open(ana, [hammer])
    chooseOption(option => option.optionZuno)
    fail()
    await controller.funcContinue()
    expect(notices).toEqual(['Falha ao escolher opção de entrega. Tente novamente'])
    expect(controller).toMatchObject({ isSaving: false, isReady: true, selectedOption: { optionZuno: true } })

    await controller.load()
    expect(notices.at(-1)).toBe('Frete não calculado. Tente novamente')
    // no freight is known, so none is reckoned
    expect(controller.totals.cash).toBeCloseTo(checkout().subTotalValue)
    await controller.funcContinue()
    expect(pages().at(-1)).toBe('OrderSelectDeliveryPage')

    sandbox.heal()
    await controller.load()
    await controller.funcContinue()
    expect(pages().at(-1)).toBe('Paymentpage')
  })

  test('a cart that the service hasn’t given to its customer: nobody could pay it', async () => {
    await open(ana, [drill], () => sandbox.drop('/carrinhosessao/cliente'))
    expect([notices, controller.isReady, controller.canRetry]).toEqual([['Frete não calculado. Tente novamente'], false, true])
  })

  test('a store that has run out: told, and the other ways are offered anew', async () => {
    await open(ana, [drill])
    const [store] = checkout().pickupEstablishments
    findCart(checkout().checkoutId)!.lostStoreId = store!.id!
    selectPickupStore(store!)
    const saving = controller.funcContinue()
    await vi.waitFor(() => expect(dialogs.list).toMatchObject([{ component: WithdrawalModal }]))
    dialogs.list[0]!.close(true)
    await saving
    expect(pages().at(-1)).toBe('OrderSelectDeliveryPage')
    expect(controller).toMatchObject({ isReady: true, isPickup: false, visibleDetail: 1 })
    expect(checkout().pickupEstablishments).not.toContainEqual(store)
  })

  test('an express delivery that is over', async () => {
    await open(ana, [hammer])
    chooseOption(option => option.optionZuno)
    Data.genericConfig.habilitaEntregaZuno = false
    await controller.funcContinue()
    expect(notices).toEqual(['Falha ao escolher opção de entrega. Tente novamente'])
    expect(controller).toMatchObject({ isReady: true, selectedOption: { optionZuno: false } })
  })

  test('who has left meanwhile is not called back', async () => {
    await open(ana, [drill])
    const saving = controller.funcContinue()
    pop()
    await saving
    expect(pages()).toEqual(['CartPage'])
  })
})

describe('where the order goes', () => {
  test('another address, chosen while the options are on their way', async () => {
    await open(ana, [drill])
    const loading = controller.load()
    const { user } = scope.userController
    user!.addresses = user!.addresses.map(address => ({ ...address, isMain: address.zipCode === '13010111' }))
    scope.userController.revalidateDelivery = true
    await Promise.all([controller.onReturn(), loading])
    expect(controller.isReady).toBe(true)
    expect(held().zipCode).toBe('13010111')
  })

  test('a new main address that is heard of while the options of the old one are shown', async () => {
    await open(ana, [drill])
    expect(held().zipCode).toBe('01310100')
    const { user } = scope.userController
    user!.addresses = user!.addresses.map(address => ({ ...address, isMain: address.zipCode === '13010111' }))
    scope.userController.notifyListeners()
    await loaded()
    expect(held().zipCode).toBe('13010111')

    void push('NotificationsPage')
    user!.addresses = user!.addresses.map(address => ({ ...address, isMain: address.zipCode === '01310100' }))
    scope.userController.notifyListeners()
    expect(controller.isLoading).toBe(false)
    pop()
    await controller.onReturn()
    expect(held().zipCode).toBe('01310100')
  })

  test.each([
    ['after a change, once the list can be had', getAddress.reloadAfterChange, () => sandbox.heal(), true],
    ['nowhere after a change, while it can’t', getAddress.reloadAfterChange, () => undefined, false],
    ['to the known one without a change, though the list fails', getAddress, () => undefined, true],
  ])('%s', async (_, ask, then, isReady) => {
    await open(ana, [drill])
    controller.dispose()
    sandbox.drop('/enderecos')
    await ask()
    then()
    controller = new OrderSelectDeliveryController(stack.top!.id)
    await loaded()
    expect(controller.isReady).toBe(isReady)
    expect(controller.canRetry).toBe(!isReady)
    sandbox.heal()
    await getAddress()
  })

  test('a person buys for themselves, though their addresses are listed under somebody else', async () => {
    await open(ana, [drill], () => {
      for (const address of scope.userController.user!.addresses) address.idClient = bruno
    })
    await controller.funcContinue()
    expect([checkout().deliveryChoice?.buyer, findCart(checkout().checkoutId)!.customer]).toEqual([ana, ana])
  })

  test('a customer without any address gives one first; one whose list can’t be had is not asked', async () => {
    await open(bruno, [drill])
    expect(stack.top).toMatchObject({ name: 'NewAddressPage', params: { isDeliveryFlow: true, isFirstAddress: true } })
    expect(pages()).not.toContain('OrderSelectDeliveryPage')
    // until it can be drawn the step stands there, and says that it loads
    expect(getLoadedPage('NewAddressPage')).toBeDefined()

    await open(ana, [drill], () => {
      scope.userController.user!.addresses = []
      sandbox.drop('/enderecos')
    })
    expect(pages().at(-1)).toBe('OrderSelectDeliveryPage')
    expect(notices).toEqual(['Frete não calculado. Tente novamente'])
    expect(controller.canRetry).toBe(true)
  })

  test('without a main one among several the customer chooses', async () => {
    await open(hugo, [drill])
    expect(pages().at(-1)).toBe('OrderSelectDeliveryPage')
    expect(controller).toMatchObject({ isLoading: false, isReady: false, canRetry: false })
    expect(notices).toEqual([])
  })

  describe('the freight was tried where the customer has no address', () => {
    const elsewhere = () => scope.userController.setZipCodeShippingSimulator('80020310')

    test('left without an answer, the step closes', async () => {
      await open(ana, [drill], elsewhere)
      expect(pages().at(-1)).toBe('NewAddressPage')
      pop()
      await controller.onReturn()
      expect(pages()).toEqual(['CartPage'])
    })

    test('an address for another place, and one that was there already, both lead on', async () => {
      await open(ana, [drill], elsewhere)
      pop()
      scope.userController.revalidateDelivery = true
      await controller.onReturn()
      expect(controller.isReady).toBe(true)

      await open(ana, [drill], elsewhere)
      pop()
      scope.userController.setZipCodeShippingSimulator('')
      await controller.onReturn()
      expect(controller.isReady).toBe(true)
    })
  })
})
