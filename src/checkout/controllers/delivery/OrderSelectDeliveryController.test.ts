/*
 * Drives the delivery step without rendering it: a real controller works on the page stack and a
 * sandbox service. `open` signs a customer in, fills a cart, puts the step on the stack and waits
 * for the options. The tests then choose, continue or disturb the service, and compare three
 * things: the pages on the stack, the collected notices, and the cart as the service holds it.
 * `controller` and `notices` are shared, and since no page calls `reloadIfOutdated`, the tests do
 * so themselves when the step comes to the top again.
 */
import { afterEach, beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest'
import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { WithdrawalModal } from '#/checkout/components/bottomCheckout/WithdrawalModal'
import { CheckoutController } from '#/checkout/controllers/CheckoutController'
import { drill, hammer, line } from '#/checkout/controllers/fixtures'
import { phoneCart } from '#/checkout/repository/phoneCart'
import type { CartProductModel } from '#/core/models/CartProductModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { dialogs } from '#/routes/dialogs'
import { getLoadedPage, pop, push, replaceAll, stack } from '#/routes/stack'
import { NewAddressController } from '#/user/controllers/address/NewAddressController'
import { CompanyController } from '#/user/controllers/company/CompanyController'
import { getAddress } from '#/user/controllers/customerLoaders'
import { UserController } from '#/user/controllers/UserController'
import { findCart } from '#sandbox/checkout/carts'
import { findCustomer } from '#sandbox/client/customers'
import { sandbox } from '#sandbox/index'
import { loadCart } from '../cart/loadCart'
import { findStepToRedo } from '../operations/deliveryChoice'
import { setCoupon } from '../operations/discounts'
import { OrderPaymentController } from '../payment/OrderPaymentController'
import { setPaymentAndOpenReview } from '../payment/setPaymentAndOpenReview'
import { openDestinationList } from './destination'
import { OrderSelectDeliveryController, selectPickupStore } from './OrderSelectDeliveryController'
// Import the page in advance: on a busy machine, loading it would take longer than a test waits.
import '#/user/pages/address/NewAddressPage'

/**
 * The customers differ in where they can receive an order: `ana` has a main address and another
 * one, `bruno` has none, `hugo` has several but no main one, and `olga` has a single company.
 */
const ana = 1001
const bruno = 1003
const hugo = 1010
const olga = 1012
const compressor = 22500
const workbench = 16600

/**
 * Filled by the mock of `snackBarOf` and never emptied within a test, so an expected list with one
 * text also proves that the notice came only once.
 */
let notices: string[]
let controller: OrderSelectDeliveryController
const pages = () => stack.entries.map(({ name }) => name)
const checkout = () => scope.checkoutController
/**
 * Reads `controller` anew at each try, so it waits for the one assigned last.
 */
const loaded = () => vi.waitFor(() => expect(controller.isLoading).toBe(false))
/**
 * Reads the cart of the service, not the app's copy, to show that a choice has really arrived
 * there.
 */
const deliveryOnServer = () => findCart(checkout().checkoutId)!.delivery!

beforeEach(() => {
  localStorage.clear()
  dialogs.list = []
  notices = []
  // One test below switches this off, and without the reset the later ones would get no express
  // delivery.
  Data.genericConfig.habilitaEntregaZuno = true
  vi.spyOn(OurSnackbar, 'snackBarOf').mockImplementation((_, text) => void notices.push(text))
})

// Reaches only the controller assigned last. That is why tests that build a second one for the
// same customer's step, for example after a restart, dispose of the first themselves.
afterEach(() => controller.dispose())

/** Adds the products to a cart and opens the delivery step above it. */
async function open(customer: number, products: (number | CartProductModel)[], prepare = () => {}) {
  scope.userController = new UserController()
  await scope.userController.signIn(customer)
  scope.checkoutController = new CheckoutController()
  // One after another, so that all products land in the same cart. A plain number stands for an
  // ordinary line of that product; a test that needs a certain quantity passes the line itself.
  for (const product of products) await checkout().addProductToCart(typeof product === 'number' ? line(product) : product)
  void replaceAll('CartPage')
  void push('OrderSelectDeliveryPage')
  // Runs when the cart is filled but no controller exists yet, so whatever it breaks or changes
  // already affects the first loading of the options.
  prepare()
  controller = new OrderSelectDeliveryController(stack.top!.id)
  await loaded()
}

/**
 * `selectOption` counts from 1, while `findIndex` counts from 0: a match at index 1 is chosen as
 * option 2.
 */
const chooseOption = (matches: (option: NonNullable<typeof controller.selectedOption>) => boolean) =>
  controller.selectOption(checkout().resumeOrderModel!.deliveryOptions.findIndex(matches) + 1)

describe('if the service doesn’t name the owner of a cart, the delivery can be chosen', () => {
  beforeEach(() => {
    // Keep the real function before spying on it, or else the mock would call itself without end.
    const { fetch } = sandbox
    vi.spyOn(sandbox, 'fetch').mockImplementation(async request => {
      const response = await fetch(request)
      if (!request.url.includes('/carrinho/produto/checkout')) return response
      // Takes the owner out of the reply, whether it is a number or null. Passing the old response
      // as the second argument keeps its status and headers.
      return new Response((await response.text()).replaceAll(/"customerId":\w+,/g, ''), response)
    })
  })
  afterEach(() => {
    vi.mocked(sandbox.fetch).mockRestore()
    sandbox.heal()
  })

  // Call it only after the cart has been assigned once, since it makes every further attempt fail.
  const refuseToAssignAgain = () => sandbox.answer('/carrinhosessao/cliente', 400, { message: 'O carrinho já é deste cliente' })

  test('after signing in on the way', async () => {
    scope.userController = new UserController()
    scope.checkoutController = new CheckoutController()
    // The product goes into a guest's cart, which gets its owner only with the sign-in on the next
    // line. As the replies don't name that owner, the phone has to remember the code.
    await checkout().addProductToCart(line(drill))
    await scope.userController.signIn(ana, 'F')
    expect(phoneCart.get()?.customer).toBe(ana) // in case the phone now ends the app
    void replaceAll('OrderSelectDeliveryPage')
    controller = new OrderSelectDeliveryController(stack.top!.id)
    await loaded()
    expect([notices, controller.canChooseDelivery]).toEqual([[], true])
  })

  test('after a restart, if the service refuses to assign the cart to the same customer again', async () => {
    await open(ana, [drill])
    controller.dispose()
    refuseToAssignAgain()
    // A new checkout controller knows nothing of the cart, as after a restart. `recoverCart` has
    // to bring back both the cart and the knowledge that it belongs to this customer.
    scope.checkoutController = new CheckoutController()
    await checkout().recoverCart(scope.userController.user)
    controller = new OrderSelectDeliveryController(stack.top!.id)
    await loaded()
    expect([notices, controller.canChooseDelivery]).toEqual([[], true])
  })

  // The refusal alone doesn't tell whose cart it is. If `ana` had it before, she can go on; if it
  // was assigned to `bruno`, it remains his and she must not choose a delivery for it.
  test.each([
    ['the same customer', ana, true],
    ['nobody else', bruno, false],
  ])('after a sign-out by %s, if the service refuses to assign the cart again', async (_, customerBefore, canChoose) => {
    await open(customerBefore, [drill])
    controller.dispose()
    refuseToAssignAgain()
    await scope.userController.signOut()
    await scope.userController.signIn(ana, 'F')
    void replaceAll('OrderSelectDeliveryPage')
    controller = new OrderSelectDeliveryController(stack.top!.id)
    await loaded()
    expect(controller.canChooseDelivery).toBe(canChoose)
  })
})

describe('the payment step opens with the delivery and the totals that the customer has seen', () => {
  test.each<[string, number[], () => void]>([
    ['the ordinary delivery', [drill], () => {}],
    ['several deliveries', [drill, compressor], () => {}],
    ['all in one delivery', [drill, compressor], () => chooseOption(option => option.isAlternativeOption)],
    ['express', [hammer], () => chooseOption(option => option.optionZuno)],
    ['a store', [drill], () => selectPickupStore(checkout().pickupEstablishments[0]!)],
    ['a store, with fewer instalments than a delivery', [hammer], () => selectPickupStore(checkout().pickupEstablishments[0]!)],
    ['a store, if the longest plan has interest', [workbench], () => selectPickupStore(checkout().pickupEstablishments[0]!)],
    [
      'a store, if there are two delivery options',
      [drill, compressor],
      () => selectPickupStore(checkout().pickupEstablishments[0]!),
    ],
    [
      'a delivery after a store',
      [drill, compressor],
      () => {
        // The later choice has to undo the store completely, or the payment step would open with
        // the freight and totals of a pickup.
        selectPickupStore(checkout().pickupEstablishments[0]!)
        controller.selectOption(1)
      },
    ],
  ])('%s', async (_, products, choose) => {
    await open(ana, products)
    choose()
    // Take the totals before continuing, because they are what the customer has seen. Afterwards
    // the checkout holds those of the payment step, which must agree with them to within half a
    // cent.
    const { shipping, cashPrice, priceInInstalments, plan } = controller.totals
    await controller.continueToPayment()
    expect(pages()).toEqual(['CartPage', 'OrderSelectDeliveryPage', 'Paymentpage'])
    expect(checkout().shippingValue).toBeCloseTo(shipping)
    expect(checkout().totalValue).toBeCloseTo(cashPrice)
    expect(checkout().totalValueDeadline).toBeCloseTo(priceInInstalments)
    // The page shows no plan if the number of interest-free instalments is unclear.
    if (plan) expect(checkout().resumeOrderModel!.interestFreePlan).toMatchObject(plan)
    expect(deliveryOnServer().value).toBeCloseTo(shipping)
    expect(notices).toEqual([])
  })

  test('a customer who comes back from the payment step has to choose again', async () => {
    await open(ana, [drill, compressor])
    chooseOption(option => option.isAlternativeOption)
    await controller.continueToPayment()
    pop()
    await controller.reloadIfOutdated()
    // 47.97 is the freight of the default choice, several deliveries. It has to return both after
    // the single delivery and, below, after the store.
    expect(checkout()).toMatchObject({ alternativeOption: false, shippingValue: 47.97 })
    selectPickupStore(checkout().pickupEstablishments[0]!)
    await controller.continueToPayment()
    pop()
    await controller.reloadIfOutdated()
    expect(checkout()).toMatchObject({ establishmentPickup: null, pickupSelected: false, shippingValue: 47.97 })
    // Clearing the store in the app isn't enough: the service would otherwise still hold the
    // pickup that was saved on the way to the payment step.
    expect(deliveryOnServer().storeId).toBeNull()
  })
})

test('the cart counts as unchanged if a product was listed in two deliveries and then comes in one', async () => {
  const { fetch } = globalThis
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (address, init) => {
    const answer = await fetch(address, init)
    // Only the reply with the delivery options is changed. The payment step still gets the product
    // in one line, so the two replies list the same goods differently.
    if (!String(address).includes('screen=opcoes-entrega')) return answer
    const json = await answer.json()
    const [delivery] = json.results.entregas
    const [item] = delivery.itens
    // Splits the line of 4 drills into deliveries of 1 and 4 - 1 = 3. The sum stays 4, so
    // comparing line by line would find a change where there is none.
    json.results.entregas = [1, item.quantity - 1].map(quantity => ({ ...delivery, itens: [{ ...item, quantity }] }))
    return Response.json(json)
  })
  onTestFinished(() => void vi.mocked(globalThis.fetch).mockRestore())
  await open(ana, [line(drill, 4)])
  expect(checkout().resumeOrderModel!.items).toHaveLength(2)
  await controller.continueToPayment()
  expect([pages().at(-1), findStepToRedo(checkout())]).toEqual(['Paymentpage', undefined])
})

test('the options are loaded again after a message has opened the cart above them', async () => {
  await open(ana, [drill])
  // This loads the totals for the cart's screen into the same checkout controller, so the options
  // loaded before no longer stand.
  await loadCart()
  expect(controller.canChooseDelivery).toBe(false)
  await controller.reloadIfOutdated()
  expect(controller.canChooseDelivery).toBe(true)
})

// Each change is tried at two moments: first in `prepare`, so that loading the options meets the
// lost cart, then after loading, so that saving the choice does.
test.each([
  ['emptied', () => findCart(checkout().checkoutId)!.lines.splice(0)],
  ['deleted', () => sandbox.answer('/carrinho/produto/checkout/v2', 404, { message: 'Carrinho não encontrado' })],
])('if the cart was %s elsewhere, the step closes without a notice, because the cart page says so', async (_, change) => {
  await open(ana, [drill], () => void change())
  expect([pages(), notices]).toEqual([['CartPage'], []])

  // Removes the prepared 404, which would otherwise hit the second `open` as well.
  sandbox.heal()
  await open(ana, [drill])
  change()
  await controller.continueToPayment()
  expect(pages()).toEqual(['CartPage'])
})

describe('the payment step doesn’t open', () => {
  const resume = '/carrinho/produto/checkout/v2'

  test.each([
    ['a missing connection', () => sandbox.drop(resume)],
    ['a lost reply', () => sandbox.lose(resume)],
    ['a status other than 200', () => sandbox.answer(resume, 500)],
  ])('after %s, neither when the choice is saved nor when the options are loaded', async (_, fail) => {
    await open(ana, [hammer])
    chooseOption(option => option.optionZuno)
    // The failure lasts until `heal`, so it hits the saving first and then the loading. A failed
    // saving keeps the options and the express choice, and the customer can simply continue again.
    fail()
    await controller.continueToPayment()
    expect(notices).toEqual(['Falha ao escolher opção de entrega. Tente novamente'])
    expect(controller).toMatchObject({ isSaving: false, canChooseDelivery: true, selectedOption: { optionZuno: true } })

    await controller.load()
    expect(notices.at(-1)).toBe('Frete não calculado. Tente novamente')
    // The freight is unknown, so the total doesn't include any.
    expect(controller.totals.cashPrice).toBeCloseTo(checkout().subTotalValue)
    // Without loaded options there is nothing to save, so continuing must leave the customer on
    // this step.
    await controller.continueToPayment()
    expect(pages().at(-1)).toBe('OrderSelectDeliveryPage')

    sandbox.heal()
    // The options have to be loaded again before the customer can continue; a working connection
    // alone doesn't bring them back.
    await controller.load()
    await controller.continueToPayment()
    expect(pages().at(-1)).toBe('Paymentpage')
  })

  test('if the service hasn’t assigned the cart to the customer, because such a cart can’t be paid', async () => {
    // The connection to this address is cut only after the products are in the cart, so it is the
    // loading of the options that fails. A retry is offered because the next attempt may succeed.
    await open(ana, [drill], () => sandbox.drop('/carrinhosessao/cliente'))
    expect([notices, controller.canChooseDelivery, controller.canRetryLoading]).toEqual([
      ['Frete não calculado. Tente novamente'],
      false,
      true,
    ])
  })

  test('if the chosen store has sold out: a dialog says so, and the other options are loaded again', async () => {
    await open(ana, [drill])
    const [store] = checkout().pickupEstablishments
    // The store sells out after the options were loaded, so the app still offers it and learns of
    // the loss only when it saves the choice.
    findCart(checkout().checkoutId)!.lostStoreId = store!.id!
    selectPickupStore(store!)
    // Don't await this yet: it stays pending until the dialog is closed, which happens two lines
    // below.
    const saving = controller.continueToPayment()
    await vi.waitFor(() => expect(dialogs.list).toMatchObject([{ component: WithdrawalModal }]))
    dialogs.list[0]!.close(true)
    await saving
    expect(pages().at(-1)).toBe('OrderSelectDeliveryPage')
    expect(controller).toMatchObject({ canChooseDelivery: true, isPickup: false })
    expect(controller.selectedOption).toBe(checkout().resumeOrderModel!.deliveryOptions[0])
    expect(checkout().pickupEstablishments).not.toContainEqual(store)
  })

  test('if the express delivery is no longer offered', async () => {
    await open(ana, [hammer])
    chooseOption(option => option.optionZuno)
    // Switched off between choosing and saving. Unlike after a failed request, the choice can't be
    // kept here: the options are renewed and another one is selected.
    Data.genericConfig.habilitaEntregaZuno = false
    await controller.continueToPayment()
    expect(notices).toEqual(['Falha ao escolher opção de entrega. Tente novamente'])
    expect(controller).toMatchObject({ canChooseDelivery: true, selectedOption: { optionZuno: false } })
  })

  test('if the customer has left the step meanwhile', async () => {
    await open(ana, [drill])
    const saving = controller.continueToPayment()
    // The customer goes back while the choice is still being saved. When the reply comes, the
    // payment step must not open above the cart.
    pop()
    await saving
    expect(pages()).toEqual(['CartPage'])
  })
})

describe('if the delivery dates change, for example after midnight, the customer checks them', () => {
  const dateNotice = 'A entrega mudou. Confira antes de finalizar a compra.'
  // Ten minutes later it is 00:04 on Wednesday in this time zone. In UTC both moments fall on 13
  // May (02:54 and 03:04), so only a calendar at UTC-3 sees a new day.
  const beforeMidnight = new Date('2026-05-12T23:54:00-03:00') // a Tuesday
  const waitTenMinutes = () => vi.setSystemTime(beforeMidnight.getTime() + 10 * 60_000)

  beforeEach(() => {
    // Only `Date` is faked. The timers stay real, so waiting for the controller works as usual.
    vi.useFakeTimers({ toFake: ['Date'], now: beforeMidnight })
    return () => vi.useRealTimers()
  })

  const choices: [string, () => void][] = [
    ['a delivery', () => {}],
    ['several deliveries in one', () => chooseOption(option => option.isAlternativeOption)],
    ['a store', () => selectPickupStore(checkout().pickupEstablishments[0]!)],
  ]

  test.each(choices)('%s: when they continue, before the payment step opens', async (_, choose) => {
    await open(ana, [drill, compressor])
    choose()
    waitTenMinutes()
    await controller.continueToPayment()
    expect([pages().at(-1), notices]).toEqual(['OrderSelectDeliveryPage', [dateNotice]])
    // The notice comes with renewed options, which drop the earlier choice, so it has to be made
    // again. The second attempt passes without another notice, because these dates have now been
    // shown.
    choose()
    await controller.continueToPayment()
    expect([pages().at(-1), notices]).toEqual(['Paymentpage', [dateNotice]])
  })

  test.each(choices)('%s: when they choose how to pay, before the review opens', async (_, choose) => {
    await open(ana, [drill, compressor])
    choose()
    await controller.continueToPayment()
    waitTenMinutes()
    await setPaymentAndOpenReview('PX')
    expect([pages().at(-1), notices]).toEqual(['OrderSelectDeliveryPage', [dateNotice]])
    // The step is on top again but still has the options from before midnight, so they are loaded
    // anew before the customer chooses.
    await controller.reloadIfOutdated()
    choose()
    await controller.continueToPayment()
    await setPaymentAndOpenReview('PX')
    expect([pages().at(-1), notices]).toEqual(['OrderSummaryPage', [dateNotice]])
  })

  test('also if a voucher pays for everything', async () => {
    await open(ana, [drill])
    await controller.continueToPayment()
    waitTenMinutes()
    // A voucher for the whole sum skips the choice of how to pay, so `continueWithVoucher` has to
    // notice the new dates by itself.
    await setCoupon(checkout(), 'VALETUDO')
    const payment = new OrderPaymentController()
    await payment.continueWithVoucher()
    expect([pages().at(-1), notices]).toEqual(['OrderSelectDeliveryPage', [dateNotice]])
  })

  /** Changes all totals that the service sends after the delivery options. */
  function changeTotals(change: (json: string) => string) {
    const { fetch } = globalThis
    vi.spyOn(globalThis, 'fetch').mockImplementation(async (address, init) => {
      const answer = await fetch(address, init)
      // The replies with the delivery options pass unchanged, so the dates that the customer chose
      // from can differ from those in the later totals.
      const isTotals = /screen=(opcoes-pagamento|resumeOrder)/.test(String(address))
      return isTotals ? new Response(change(await answer.text())) : answer
    })
    onTestFinished(() => void vi.mocked(globalThis.fetch).mockRestore())
  }

  test('only once if the service always names other dates in the totals than in the options', async () => {
    // Moves each date from 10 to 19 May to the 29th, in the totals only. Loading again can't
    // settle such a difference, so if every mismatch sent the customer back, they could never pay.
    changeTotals(json => json.replaceAll(/"(dataM\w+)":"2026-05-1\d/g, '"$1":"2026-05-29'))
    await open(ana, [drill])
    await controller.continueToPayment()
    expect([pages().at(-1), notices]).toEqual(['OrderSelectDeliveryPage', [dateNotice]])
    await controller.continueToPayment()
    await setPaymentAndOpenReview('PX')
    expect([pages().at(-1), notices]).toEqual(['OrderSummaryPage', [dateNotice]])
  })

  test('but not if they choose a billet, which takes some days to be confirmed', async () => {
    // Asked anew at each reply, so the dates move to the 29th when the billet is chosen and return
    // with the other way to pay. Neither jump may count as a changed delivery.
    const isPaidByBillet = () => findCart(checkout().checkoutId)!.payment?.type === 'B'
    changeTotals(json => (isPaidByBillet() ? json.replaceAll(/"(dataM\w+)":"2026-05-1\d/g, '"$1":"2026-05-29') : json))
    await open(ana, [drill])
    await controller.continueToPayment()
    await setPaymentAndOpenReview('B')
    expect([pages().at(-1), notices]).toEqual(['OrderSummaryPage', []])
    pop()
    await setPaymentAndOpenReview('PX')
    expect([pages().at(-1), notices]).toEqual(['OrderSummaryPage', []])
  })

  test('but not if the totals name no dates', async () => {
    // Renames the fields, so the totals have no dates to compare. A missing date must not be taken
    // for a different one.
    changeTotals(json => json.replaceAll(/"dataM\w+":/g, '"outro":'))
    await open(ana, [drill])
    await controller.continueToPayment()
    await setPaymentAndOpenReview('PX')
    expect([pages().at(-1), notices]).toEqual(['OrderSummaryPage', []])
  })
})

describe('where the order goes', () => {
  const isUpToDate = () => true

  test('if the customer chooses another address while the options are loading, they are loaded for that one', async () => {
    await open(ana, [drill])
    const loading = controller.load()
    const { user } = scope.userController
    // Exactly the addresses with this postal code become the main one; all others lose the mark.
    user!.addresses = user!.addresses.map(address => ({ ...address, isMain: address.zipCode === '13010111' }))
    scope.userController.revalidateDelivery = true
    // The first loading began with the old address and may end after the change. Once both are
    // through, the service must hold the new address, whichever reply came last.
    await Promise.all([controller.reloadIfOutdated(), loading])
    expect(controller.canChooseDelivery).toBe(true)
    expect(deliveryOnServer().zipCode).toBe('13010111')
  })

  test('if the customer gets a new main address, the options are loaded again for it', async () => {
    await open(ana, [drill])
    expect(deliveryOnServer().zipCode).toBe('01310100')
    const { user } = scope.userController
    user!.addresses = user!.addresses.map(address => ({ ...address, isMain: address.zipCode === '13010111' }))
    scope.userController.notifyListeners()
    await loaded()
    expect(deliveryOnServer().zipCode).toBe('13010111')

    // With another page above the step, a new main address starts no loading. The step catches up
    // when it is on top again and `reloadIfOutdated` is called.
    void push('NotificationsPage')
    user!.addresses = user!.addresses.map(address => ({ ...address, isMain: address.zipCode === '01310100' }))
    scope.userController.notifyListeners()
    expect(controller.isLoading).toBe(false)
    pop()
    await controller.reloadIfOutdated()
    expect(deliveryOnServer().zipCode).toBe('01310100')
  })

  // The cases differ in whether the app's copy of the addresses can be relied on while the list
  // fails to load. After a change it can't, unless `isCopyUpdated` says that the copy already
  // contains the change. The third column is what happens before the step opens, the last one
  // whether the options load.
  test.each<[string, () => Promise<unknown>, () => void, boolean]>([
    [
      'after a changed address, the options load as soon as the list of addresses does',
      () => getAddress.reloadAfterChange(isUpToDate),
      () => sandbox.heal(),
      true,
    ],
    [
      'after a changed address, no options load while the list can’t be loaded',
      () => getAddress.reloadAfterChange(isUpToDate),
      () => undefined,
      false,
    ],
    [
      'after another main address, it counts even if the list can’t be loaded',
      () => getAddress.reloadAfterChange(isUpToDate, { isCopyUpdated: true }),
      () => undefined,
      true,
    ],
    ['without a change, the known address counts even if the list can’t be loaded', getAddress, () => undefined, true],
  ])('%s', async (_, loadAddresses, then, isReady) => {
    await open(ana, [drill])
    controller.dispose()
    sandbox.drop('/enderecos')
    await loadAddresses()
    then()
    controller = new OrderSelectDeliveryController(stack.top!.id)
    await loaded()
    expect(controller.canChooseDelivery).toBe(isReady)
    expect(controller.canRetryLoading).toBe(!isReady)
    sandbox.heal()
    // `getAddress` is shared by all tests and remembers that its list is outdated. Loading it
    // successfully here keeps that from the next test.
    await getAddress()
  })

  test('a person buys under their own customer code, even if their addresses have another one', async () => {
    await open(ana, [drill], () => {
      // Gives the addresses a foreign code before the options load. Neither the buyer in the app
      // nor the owner of the cart at the service may be taken from there.
      for (const address of scope.userController.user!.addresses) address.idClient = bruno
    })
    await controller.continueToPayment()
    expect([checkout().deliveryChoice?.buyer, findCart(checkout().checkoutId)!.customer]).toEqual([ana, ana])
  })

  test('a customer without an address gets the form for one, but not if the list just can’t be loaded', async () => {
    await open(bruno, [drill])
    expect(stack.top).toMatchObject({ name: 'NewAddressPage', params: { isDeliveryFlow: true, isFirstAddress: true } })
    expect(pages()).not.toContain('OrderSelectDeliveryPage')
    // The step was replaced only when the code of the form was there.
    expect(getLoadedPage('NewAddressPage')).toBeDefined()

    // The empty list in the app doesn't prove that there is no address, since the service can't be
    // asked. Opening the form would make the customer enter one they already have.
    await open(ana, [drill], () => {
      scope.userController.user!.addresses = []
      sandbox.drop('/enderecos')
    })
    expect(pages().at(-1)).toBe('OrderSelectDeliveryPage')
    expect(notices).toEqual(['Frete não calculado. Tente novamente'])
    expect(controller.canRetryLoading).toBe(true)
  })

  test('a customer with several addresses but no main one first has to choose', async () => {
    await open(hugo, [drill])
    expect(pages().at(-1)).toBe('OrderSelectDeliveryPage')
    // Loading again wouldn't help as long as no address is chosen, so no retry is offered and no
    // notice appears.
    expect(controller).toMatchObject({ isLoading: false, canChooseDelivery: false, canRetryLoading: false })
    expect(notices).toEqual([])
  })

  test('a customer who has deactivated their only company can activate it in the list that opens, and then order', async () => {
    const [company] = findCustomer(olga)!.companies
    const before = { ...company }
    // `findCustomer` returns the sandbox's own object, so the changes would otherwise remain for
    // later tests.
    onTestFinished(() => void Object.assign(company!, before))
    Object.assign(company!, { bitInativoPj: true, bitPrincipal: false })
    await open(olga, [drill])
    openDestinationList(scope.userController.user!)
    const list = new CompanyController()
    expect([stack.top!.name, stack.top!.params]).toEqual(['CompanyPage', {}]) // with `isSelection`, the list would be empty
    await list.activeInactiveCompany(company!.codCliente, { isInactive: false })
    await list.makePlaceMain(company!.codCliente)
    pop()
    await controller.reloadIfOutdated()
    expect(controller.canChooseDelivery).toBe(true)
  })

  describe('if the freight was simulated for a postal code without an address of the customer', () => {
    // The simulated postal code takes precedence over the main address. As no address of the
    // customer has it, the step can't load its options without asking for one.
    const simulateElsewhere = () => scope.userController.setZipCodeShippingSimulator('80020310')

    test('the form for a new address opens, and the step closes if the customer leaves it', async () => {
      await open(ana, [drill], simulateElsewhere)
      expect(pages().at(-1)).toBe('NewAddressPage')
      pop()
      await controller.reloadIfOutdated()
      expect(pages()).toEqual(['CartPage'])
    })

    test('the options load for the main address if the customer has saved or chosen any address meanwhile', async () => {
      await open(ana, [drill], simulateElsewhere)
      pop()
      // Stands for saving or choosing an address. From then on the main address counts instead of
      // the simulated postal code; without this line the step would close, as in the test before.
      await getAddress.reloadAfterChange(isUpToDate)
      await controller.reloadIfOutdated()
      expect(controller.canChooseDelivery).toBe(true)
      expect(deliveryOnServer().zipCode).toBe('01310100')
    })

    test('a first address elsewhere is saved once, and the options load for it', async () => {
      // Removes the address that the form saves at the service, because other tests need this
      // customer without any.
      onTestFinished(() => void findCustomer(bruno)!.addresses.splice(0))
      await open(bruno, [drill], simulateElsewhere)
      const form = new NewAddressController(stack.top!.id, scope.userController.user!, { isDeliveryFlow: true, isFirst: true })
      form.setExtraFields({ addressType: 'Casa' })
      form.setFields({ zipCode: '01310-100' })
      // The postal code starts a search, and the form is completed and saved only when that is
      // over.
      await vi.waitFor(() => expect(form.isSearching).toBe(false))
      form.setFields({ number: '77' })
      await form.saveAndClose()
      // The form had replaced the step, and saving brings the step back as a new page, which needs
      // a controller with its own id.
      controller = new OrderSelectDeliveryController(stack.top!.id)
      await loaded()
      expect(pages()).toEqual(['CartPage', 'OrderSelectDeliveryPage'])
      expect(deliveryOnServer().zipCode).toBe('01310100')
    })
  })
})
