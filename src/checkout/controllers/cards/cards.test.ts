/*
 * Runs the card controllers against a simulated backend, the sandbox, from saving and removing
 * cards to paying one order with two of them. Before a test, Ana is signed in with her original
 * cards. A test then drives a controller and compares three views: the app's own state, the page
 * on top of the stack and the cards that the sandbox stores. Notices are collected by a replaced
 * snackbar instead of being shown. Failures are staged with calls to the sandbox, and heal()
 * brings normal answers back.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { CheckoutController } from '#/checkout/controllers/CheckoutController'
import { CardController } from '#/checkout/controllers/cards/CardController'
import { TwoCardsController } from '#/checkout/controllers/cards/TwoCardsController'
import { createCheckoutWithDelivery, drill, line, openPages } from '#/checkout/controllers/fixtures'
import { CreditCartModel } from '#/core/models/CreditCartModel'
import type { InstallmentsModel } from '#/core/models/InstallmentsModel'
import { OurSnackbar, type SnackbarAction } from '#/core/OurSnackbar'
import { dialogs } from '#/routes/dialogs'
import { push, replaceAll, stack } from '#/routes/stack'
import { CardFormController } from '#/user/controllers/cards/CardFormController'
import { CardsController } from '#/user/controllers/cards/CardsController'
import { UserController } from '#/user/controllers/UserController'
import { findCart } from '#sandbox/checkout/carts'
import { findCustomer } from '#sandbox/client/customers'
import { sandbox } from '#sandbox/index'
// Load these modules first, because on a busy machine that takes longer than a test waits.
import '#/core/components/AppAlertDialog'
import '#/checkout/components/cards/AboveCashTotal'

const ana = 1001
const cashOnCard = 1026 // costs the cash price, also for a payment at once by card
/**
 * Tests add and remove cards in the sandbox, so this snapshot must be a deep copy. The setup
 * clones it again, or the first test that changes a card would spoil it for those that follow.
 */
const cardsBefore = structuredClone(findCustomer(ana)!.cards)
const master = '5234 1188 2040 6673'
const visa = '4929 7712 3300 4585'
const cardOfRefusedBrand = '3541 0022 7781 5664'
const typed = {
  number: master,
  holder: 'Ana S Lima',
  validity: '05/40',
  code: '739',
  document: '529.982.247-25',
  phone: '(11) 987654321',
}

let notices: string[]
/**
 * Holds the action of the latest notice only. A notice without an action sets it to undefined, so
 * a test has to use it before the next notice appears.
 */
let undo: SnackbarAction | undefined
const savedNumbers = () => findCustomer(ana)!.cards.map(({ numeroCartao }) => numeroCartao.slice(-4))
const page = () => stack.top?.name
/**
 * Waits for exactly one open dialog. One that is left over from an earlier step would make the
 * list longer and let the wait time out, which is why remove() below empties the list.
 */
const dialog = () => vi.waitFor(() => expect(dialogs.list).toHaveLength(1)).then(() => dialogs.list[0]!)

beforeEach(async () => {
  findCustomer(ana)!.cards = structuredClone(cardsBefore)
  localStorage.clear()
  dialogs.setOpenDialogs([])
  notices = []
  // The options default to an empty object because a notice may come without them, and reading the
  // action of undefined would throw.
  vi.spyOn(OurSnackbar, 'snackBarOf').mockImplementation((_, text, { action } = {}) => {
    notices.push(text)
    undo = action
  })
  scope.checkoutController = new CheckoutController()
  scope.userController = new UserController()
  await scope.userController.signIn(ana)
  // The user has to be loaded completely before a test starts, as the tests read the person's
  // document, phone and cards from it.
  await vi.waitFor(() => expect(scope.userController.user?.isWhole).toBe(true))
  void replaceAll('CardsPage')
})

test('the form of a person’s card starts with their CPF and phone, that of a second card or a company’s is empty', () => {
  const getFirstFields = (position?: 'segundo') => new CardFormController(position).typed
  expect(getFirstFields()).toMatchObject({ document: '529.982.247-25', phone: '(11) 987654321' })
  expect(getFirstFields('segundo').document).toBe('')
  // The form takes its first values when it is constructed, so a change of the user shows only in
  // a controller that is made afterwards. That is why the helper builds a new one for each call.
  scope.userController.user!.isPerson = false
  expect(getFirstFields().document).toBe('')
})

describe('a new card for the saved ones', () => {
  let pageResult: Promise<true | undefined>

  // The page is pushed first, because the controller gets the id of the page on top. The promise
  // of push is kept rather than awaited: it settles only when the page closes, and a successful
  // save closes it with true.
  function open(number = master) {
    pageResult = push('NewCardPage', { fromMyCards: true })
    const controller = new CardController(stack.top!.id)
    controller.cardForm.setFields({ ...typed, number })
    return controller
  }

  test('is saved once, even if the first answer gets lost', async () => {
    const controller = open()
    const { cards } = scope.userController.user!
    // A lost answer differs from a dropped request: the service has stored the card, but the app
    // sees a failure. The later tries therefore meet a card that is already there and must not add
    // a second one.
    sandbox.lose('checkout.sandbox/mkt')
    await controller.saveNewCard()
    expect([page(), notices]).toEqual(['NewCardPage', ['Faha ao adicionar cartão']])
    sandbox.answer('checkout.sandbox/mkt', 404, {}) // the service is down
    await controller.saveNewCard()
    // A 404 with an empty body must not be read as "this customer has no cards", so the list in
    // the app stays as it was.
    expect(scope.userController.user!.cards).toEqual(cards)
    sandbox.heal()
    await controller.saveNewCard()
    expect([page(), await pageResult]).toEqual(['CardsPage', true])
    expect(savedNumbers().filter(end => end === '6673')).toHaveLength(1)
    // The typed validity 05/40 ends up as the four-digit year 2040.
    expect(scope.userController.user!.cards.at(-1)).toMatchObject({ slugCard: 'Master Card', yearCard: '2040' })
  })

  // The second number differs from the accepted one only in its last digit, 4 instead of 3, so its
  // check digit is wrong while its brand is still accepted.
  test.each([
    ['a brand that the shop doesn’t accept', cardOfRefusedBrand, 'Bandeira não autorizada pela Torvale.'],
    ['a number that the service refuses', '5234 1188 2040 6674', 'Número do cartão inválido'],
  ])('%s: the error appears at the number, and the form keeps everything', async (_, number, message) => {
    // saveNewCard is taken off the controller and called alone, so it must stay bound to it.
    const { cardForm, saveNewCard } = open(number)
    await saveNewCard()
    expect([page(), notices]).toEqual(['NewCardPage', [message]])
    expect(cardForm.refusal).toEqual({ field: 'number', message })
    expect(cardForm.typed).toEqual({ ...typed, number })
    // Typing another number removes the refusal at once, before the next attempt to save.
    cardForm.setFields({ number: visa })
    expect(cardForm.refusal).toBeUndefined()
    await saveNewCard()
    expect(savedNumbers()).toContain('4585')
  })

  test('a second try replaces the card of the first one if its answer got lost, but no card from before', async () => {
    const withSavedNumber = open('4111 1111 1111 1111')
    await withSavedNumber.saveNewCard()
    expect([page(), notices]).toEqual(['NewCardPage', ['Cartão já cadastrado']])

    const controller = open()
    sandbox.lose('checkout.sandbox/mkt')
    await controller.saveNewCard()
    sandbox.heal()
    // The number stays and only the validity changes, so the second try differs from the card that
    // the service has stored without the app knowing.
    controller.cardForm.setFields({ validity: '06/41' })
    await controller.saveNewCard()
    // Ana starts with two cards, hence slice(2). The comparison also checks the length: if the
    // card with 05/2040 from the first try were still there, the list would have two entries and
    // fail.
    expect(findCustomer(ana)!.cards.slice(2)).toMatchObject([{ mesCartao: '06', anoCartao: '2041' }])
  })

  test.each([
    ['without network', '', 'Verifique sua conexão com a internet'],
    ['while its service fails', 'card-brand', 'Não foi possível verificar a bandeira do cartão. Tente novamente'],
  ])('if the brand can’t be found out %s, the next try looks it up again', async (_, address, notice) => {
    const { saveNewCard } = open()
    sandbox.drop(address)
    await saveNewCard()
    expect(notices).toEqual([notice])
    // The same controller tries again after the failure. If it remembered the failed lookup as the
    // answer for this number, the card could never be saved without typing it anew.
    sandbox.heal()
    await saveNewCard()
    expect(savedNumbers()).toContain('6673')
  })
})

describe('a saved card', () => {
  // deleteCard waits for the customer's answer, so its promise is awaited only after the dialog
  // has been confirmed and closed. Awaiting it first would block for good.
  async function remove(index: number) {
    const controller = new CardsController(ana)
    const removing = controller.deleteCard(controller.cards[index]!)
    const { params, close } = await dialog()
    await (params as { onConfirm: () => Promise<void> }).onConfirm()
    close(true)
    await removing
    dialogs.setOpenDialogs([])
    return controller
  }
  const shown = ({ cards }: CardsController) => cards.map(({ cardNumber }) => cardNumber.slice(-4))

  test('stays if the customer undoes its removal, even if another card is removed afterwards', async () => {
    // Only the timeouts are faked, so the 4 s for undoing needn't really pass. They still advance
    // with real time, which keeps waits such as the one for the dialog going.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true })
    const [first, second] = savedNumbers()
    const controller = await remove(0)
    expect(shown(controller)).toEqual([second])
    undo!.run()
    expect(shown(controller)).toEqual([first, second])
    // This removal runs in a second controller. After 4 s the service must have lost just the
    // second card; if the undo had only restored the list on the screen, the first would be
    // deleted as well.
    await remove(1)
    await vi.advanceTimersByTimeAsync(4000)
    await vi.waitFor(() => expect(savedNumbers()).toEqual([first]))
    vi.useRealTimers()
  })

  test.each([
    ['answers with an error', () => sandbox.answer('/mkt/ccx/remove', 500)],
    ['is down, and a gateway answers in its place', () => sandbox.answer('/mkt/ccx', 404, {})],
  ])('appears again with a notice if the service %s', async (_, fail) => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true })
    const controller = await remove(0)
    fail() // the request is sent only when the removal can't be undone any more
    await vi.advanceTimersByTimeAsync(4000)
    await vi.waitFor(() => expect(notices.at(-1)).toBe('Falha ao remover cartão'))
    // Comparing with the stored numbers checks the order too: the card returns to its old place,
    // not to the end.
    expect(shown(controller)).toEqual(savedNumbers())
    vi.useRealTimers()
  })

  test.each([
    ['the answer to its removal gets lost', () => sandbox.lose('/mkt/ccx/remove')],
    ['the service confirms its removal without a word', () => sandbox.answer('/mkt/ccx/remove', 204)],
    ['the service confirms its removal only with a text', () => sandbox.answer('/mkt/ccx/remove', 200, { message: 'Removido' })],
  ])('is gone if %s, even if it was the only one and the empty list is a 404', async (_, answerRemoval) => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true })
    const controller = await remove(0)
    // The service's own 404 with a message stands for an empty list. Ana had two cards, so the
    // empty result below comes from this answer and not from the one removal.
    sandbox.answer('/mkt/ccx', 404, { message: 'Nenhum cartão' })
    answerRemoval()
    await vi.advanceTimersByTimeAsync(4000)
    await vi.waitFor(() => expect(scope.userController.user!.cards).toEqual([]))
    expect([shown(controller), notices]).toEqual([[], ['Cartão removido com sucesso']])
    vi.useRealTimers()
  })
})

describe('two cards', () => {
  /** 1.771,27 in instalments, 1.631,27 at once. */
  async function open(product = line(drill, 7)) {
    // The two-card screen gets its first card through the memoryOnly data of its page, so the way
    // there is walked as a customer would: payment page, card form, then on to the second card.
    openPages(await createCheckoutWithDelivery(product), 'Paymentpage')
    void push('NewCardPage')
    const form = new CardController(stack.top!.id)
    form.cardForm.setFields(typed)
    form.goToTwoCardScreen()
    const { card } = stack.top!.memoryOnly as { card: CreditCartModel }
    const controller = new TwoCardsController(card, false)
    controller.secondCardForm.setFields({ ...typed, number: visa })
    return controller
  }

  /** Sets what the first card pays, and selects a plan with this number of instalments for each card. */
  async function selectPlans(controller: TwoCardsController, value: number, { firstCount = 1, secondCount = 1 } = {}) {
    // The order matters: the amount comes first, validateModal loads the plans for it, and the
    // second card's plan is looked up only after the choice for the first has been awaited.
    controller.setFirstCardValueAndLoadPlans(value)
    await controller.validateModal()
    const hasCount = (count: number) => (plan: InstallmentsModel) => plan.quantidadeParcelas === count
    await controller.setInstallmentsFirstCard(controller.installmentsFirstCard.find(hasCount(firstCount))!)
    controller.setInstallmentsTwoCard(controller.installmentsTwoCard.find(hasCount(secondCount))!)
  }

  // Both cards must pay at least 50,00. Of 1.771,27 the first can therefore take at most 1.721,27;
  // one cent more leaves 49,99 for the second. 1.771,28 exceeds the whole order and gets a
  // different message.
  test.each([
    [49.99, 'Valor abaixo do limite mínimo. Por favor, inserir valores acima de R$ 50,00'],
    [50, null],
    [1721.27, null],
    [1721.28, /^O valor no segundo cartão está abaixo do limite mínimo.*entre R\$ 50,00 e R\$ 1.721,27$/],
    [1771.28, 'Valor inserido é maior que o valor total da compra.'],
  ])('the error if the first one pays R$ %d', async (value, expected) => {
    const controller = await open()
    controller.setFirstCardValueAndLoadPlans(value)
    // Currency formatting puts a no-break space after R$, which would never equal the ordinary
    // space in the expected texts.
    const error = controller.firstCardValueError?.replaceAll('\u00a0', ' ') ?? null
    if (expected instanceof RegExp) expect(error).toMatch(expected)
    else expect(error).toBe(expected)
    controller.dispose()
  })

  test('pay the whole order with the interest of their plans, and their security codes are forgotten', async () => {
    const controller = await open()
    await selectPlans(controller, 500, { firstCount: 12, secondCount: 3 })
    // Both values are read before paying, when they already contain the interest of the selected
    // plans, so the expected total doesn't depend on what paying changes in the controller.
    const { firstCardValue, secondCardValue } = controller
    await controller.continueTwoCard()
    expect(notices).toEqual([])
    expect(page()).toBe('OrderSummaryPage')
    const checkout = scope.checkoutController
    expect(checkout.paymentTotalValue).toBeCloseTo(firstCardValue + secondCardValue)
    // The code 739 was typed for both cards. After the payment it must be empty, while the number
    // of instalments stays for the summary.
    expect(checkout.paymentCards.map(({ cvvCard, installmentQuantity }) => [cvvCard, installmentQuantity])).toEqual([
      ['', 12],
      ['', 3],
    ])
    expect(findCart(checkout.checkoutId)!.payment).toMatchObject({ cards: [{ lastFour: '6673' }, { lastFour: '4585' }] })
    controller.dispose()
  })

  // The second card pays at once in both cases. As soon as the first takes two instalments, the
  // whole order loses the discount of 60,00, not just the first card's share: 716,16 becomes
  // 776,16.
  test.each([
    [1, 716.16],
    [2, 776.16],
  ])('get the discount for a payment at once only if both pay so. The first pays in %i', async (firstCount, total) => {
    const controller = await open(line(cashOnCard))
    await selectPlans(controller, 300, { firstCount })
    await controller.continueTwoCard()
    expect([page(), notices]).toEqual(['OrderSummaryPage', []])
    expect(findCart(scope.checkoutController.checkoutId)!.payment!.total).toBe(total)
    controller.dispose()
  })

  test('the same card twice is refused, and the selected plans stay', async () => {
    const controller = await open()
    controller.secondCardForm.setFields({ number: master })
    await selectPlans(controller, 500)
    // A difference below one cent must not count as a new order total, which would throw away the
    // plans that the customer has selected.
    scope.checkoutController.resumeOrderModel!.totalValueDeadline += 0.001 // the service sends other fractions of a cent each time
    await controller.continueTwoCard()
    expect(notices).toEqual([expect.stringContaining('Você inseriu dois cartões iguais.')])
    expect(controller.selectedInstallmentTwoCard).toBeDefined()
    controller.dispose()
  })

  test('if the first one pays more than the cash price, the customer cancels, or continues in instalments', async () => {
    const controller = await open()
    // 1.650 lies above the cash price of 1.631,27 but below the limit of 1.721,27. The amount is
    // thus allowed, though not together with the discount, and the customer has to decide.
    controller.setFirstCardValueAndLoadPlans(1650)
    const refused = controller.validateModal()
    ;(await dialog()).close(false)
    await refused
    expect(controller).toMatchObject({ firstCardValue: 0, installmentsFirstCard: [] })

    controller.setFirstCardValueAndLoadPlans(1650)
    const agreed = controller.validateModal()
    ;(await dialog()).close(true)
    await agreed
    // After agreeing, the plans start at two instalments, as a payment at once is no longer on
    // offer.
    expect(controller.installmentsFirstCard[0]!.quantidadeParcelas).toBe(2)
    controller.dispose()
  })

  // With 1650 the same amount is entered twice, so telling an outdated request by its amount alone
  // isn't enough.
  test.each([1660, 1650])(
    'if the customer types the amount %i while the dialog about 1650 is loading, only the last amount counts',
    async lastValue => {
      const controller = await open()
      const answers = [1650, lastValue].map(value => {
        controller.setFirstCardValueAndLoadPlans(value)
        return controller.validateModal()
      })
      ;(await dialog()).close(true)
      await Promise.all(answers)
      expect(controller.installmentsFirstCard[0]!.valorTotal).toBeCloseTo(lastValue)
      controller.dispose()
    },
  )

  test('plans that couldn’t be loaded can be loaded again, and those for an earlier amount never appear', async () => {
    const controller = await open()
    sandbox.drop('/parcelamento-dois-cartoes')
    controller.setFirstCardValueAndLoadPlans(500)
    await controller.validateModal()
    expect(controller).toMatchObject({ failedCard: 'primeiro', isLoading: false })
    sandbox.heal()
    const late = controller.reloadMissingPlans()
    controller.setFirstCardValueAndLoadPlans(600)
    await controller.validateModal()
    // The reload for 500 is awaited before the check, so that its late answer has had the chance
    // to overwrite the plans for 600.
    await late
    expect(controller.installmentsFirstCard[0]!.valorTotal).toBe(600)
    controller.dispose()
  })

  test('a saved one and a new one, which is saved too if the customer wants that', async () => {
    await open()
    const [saved] = scope.userController.user!.cards
    // The saved card is passed as a copy, and true marks it as one that is already saved. It is
    // then missing from the choice for the second card, which is one shorter than Ana's list.
    const controller = new TwoCardsController(CreditCartModel.create({ ...saved }), true)
    expect(controller.savedCards).toHaveLength(cardsBefore.length - 1)
    controller.setCvv('primeiro', '739')
    controller.secondCardForm.setFields({ ...typed, number: visa })
    controller.secondCardForm.setSaveAfterPayment(true)
    await selectPlans(controller, 500)
    await controller.continueTwoCard()
    expect([page(), notices]).toEqual(['OrderSummaryPage', []])
    expect(savedNumbers()).toEqual([...cardsBefore.map(({ numeroCartao }) => numeroCartao.slice(-4)), '4585'])
    controller.dispose()
  })

  test('if the customer wants to use a saved card, they must choose one, even if they have typed another', async () => {
    const controller = await open()
    await selectPlans(controller, 500)
    // The second form still holds a complete card and its plan. Once the customer switches to the
    // saved cards, that must not be used silently.
    controller.setSeeSaveCards(true)
    await controller.continueTwoCard()
    expect(notices).toEqual(['Selecione o segundo cartão.'])
    controller.setTwoCardSelected(controller.savedCards[0]!)
    controller.setCvv('segundo', '739')
    controller.setInstallmentsTwoCard(controller.installmentsTwoCard[0]!)
    await controller.continueTwoCard()
    expect(page()).toBe('OrderSummaryPage')
    // The code entered for the payment must not remain on the customer's saved card either.
    expect(scope.userController.user!.cards[0]!.cvvCard).toBe('')
    controller.dispose()
  })
})
