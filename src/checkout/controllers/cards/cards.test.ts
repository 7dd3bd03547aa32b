import { beforeEach, describe, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { CheckoutController } from '#/checkout/controllers/CheckoutController'
import { CardController } from '#/checkout/controllers/cards/CardController'
import { TwoCardsController } from '#/checkout/controllers/cards/TwoCardsController'
import { createCheckoutWithDelivery, drill, line, openPages } from '#/checkout/controllers/fixtures'
import { CreditCartModel } from '#/core/models/CreditCartModel'
import { OurSnackbar, type SnackbarAction } from '#/core/OurSnackbar'
import { dialogs } from '#/routes/dialogs'
import { push, replaceAll, stack } from '#/routes/stack'
import { CardFormController } from '#/user/controllers/cards/CardFormController'
import { CardsController } from '#/user/controllers/cards/CardsController'
import { UserController } from '#/user/controllers/UserController'
import { findCart } from '#sandbox/checkout/carts'
import { findCustomer } from '#sandbox/client/customers'
import { sandbox } from '#sandbox/index'
// fetched ahead: a busy machine would need longer for them than a test waits
import '#/core/components/AppAlertDialog'
import '#/checkout/components/cards/AboveCashTotal'

const ana = 1001
const cardsBefore = structuredClone(findCustomer(ana)!.cards)
const master = '5234 1188 2040 6673'
const visa = '4929 7712 3300 4585'
const notTaken = '3541 0022 7781 5664'
const typed = {
  number: master,
  holder: 'Ana S Lima',
  validity: '05/40',
  code: '739',
  document: '529.982.247-25',
  phone: '(11) 987654321',
}

let notices: string[]
let undo: SnackbarAction | undefined
const kept = () => findCustomer(ana)!.cards.map(({ numeroCartao }) => numeroCartao.slice(-4))
const page = () => stack.top?.name
const dialog = () => vi.waitFor(() => expect(dialogs.list).toHaveLength(1)).then(() => dialogs.list[0]!)

beforeEach(async () => {
  findCustomer(ana)!.cards = structuredClone(cardsBefore)
  localStorage.clear()
  dialogs.set([])
  notices = []
  vi.spyOn(OurSnackbar, 'snackBarOf').mockImplementation((_, text, { action } = {}) => {
    notices.push(text)
    undo = action
  })
  scope.checkoutController = new CheckoutController()
  scope.userController = new UserController()
  await scope.userController.signIn(ana)
  await vi.waitFor(() => expect(scope.userController.user?.isWhole).toBe(true))
  void replaceAll('CardsPage')
})

test('a person’s card begins with their own CPF and phone; a second card and a company’s with none', () => {
  const begun = (place?: 'segundo') => new CardFormController(place).typed
  expect(begun()).toMatchObject({ document: '529.982.247-25', phone: '(11) 987654321' })
  expect(begun('segundo').document).toBe('')
  scope.userController.user!.isPerson = false
  expect(begun().document).toBe('')
})

describe('a card to keep', () => {
  function open(number = master) {
    void push('NewCardPage', { fromMyCards: true })
    const controller = new CardController(stack.top!.id)
    controller.firstCard.setFields({ ...typed, number })
    return controller
  }

  test('is there once, though the answer is lost', async () => {
    const controller = open()
    sandbox.lose('checkout.sandbox/mkt')
    await controller.saveNewCard()
    expect([page(), notices]).toEqual(['NewCardPage', ['Faha ao adicionar cartão']])
    sandbox.heal()
    await controller.saveNewCard()
    expect(page()).toBe('CardsPage')
    expect(kept().filter(end => end === '6673')).toHaveLength(1)
    expect(scope.userController.user!.cards.at(-1)).toMatchObject({ slugCard: 'Master Card', yearCard: '2040' })
  })

  test.each([
    ['a brand that the store does not take', notTaken, 'Bandeira não autorizada pela Torvale.'],
    ['what the service finds wrong', '5234 1188 2040 6674', 'Número do cartão inválido'],
  ])('%s stands beside the number, and nothing typed is lost', async (_, number, message) => {
    const { firstCard, saveNewCard } = open(number)
    await saveNewCard()
    expect([page(), notices]).toEqual(['NewCardPage', [message]])
    expect(firstCard.refusal).toEqual({ field: 'number', message })
    expect(firstCard.typed).toEqual({ ...typed, number })
    firstCard.setFields({ number: visa })
    expect(firstCard.refusal).toBeUndefined()
    await saveNewCard()
    expect(kept()).toContain('4585')
  })

  test('a card that was there before is not taken for the new one; one whose answer was lost is corrected', async () => {
    const again = open('4111 1111 1111 1111')
    await again.saveNewCard()
    expect([page(), notices]).toEqual(['NewCardPage', ['Cartão já cadastrado']])

    const controller = open()
    sandbox.lose('checkout.sandbox/mkt')
    await controller.saveNewCard()
    sandbox.heal()
    controller.firstCard.setFields({ validity: '06/41' })
    await controller.saveNewCard()
    expect(findCustomer(ana)!.cards.slice(2)).toMatchObject([{ mesCartao: '06', anoCartao: '2041' }])
  })

  test.each([
    ['without network', '', 'Verifique sua conexão com a internet'],
    ['while its service fails', 'card-brand', 'Não foi possível verificar a bandeira do cartão. Tente novamente'],
  ])('a brand that nobody could name %s is asked for again', async (_, place, notice) => {
    const { saveNewCard } = open()
    sandbox.drop(place)
    await saveNewCard()
    expect(notices).toEqual([notice])
    sandbox.heal()
    await saveNewCard()
    expect(kept()).toContain('6673')
  })
})

describe('a saved card', () => {
  async function remove(at: number) {
    const controller = new CardsController(ana)
    const asked = controller.deleteCard(controller.cards[at]!)
    const { params, close } = await dialog()
    await (params as { onConfirm: () => Promise<void> }).onConfirm()
    close(true)
    await asked
    dialogs.set([])
    return controller
  }
  const shown = ({ cards }: CardsController) => cards.map(({ cardNumber }) => cardNumber.slice(-4))

  test('taken back stays, though another one goes after it', async () => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true })
    const [first, second] = kept()
    const controller = await remove(0)
    expect(shown(controller)).toEqual([second])
    undo!.run()
    expect(shown(controller)).toEqual([first, second])
    await remove(1)
    await vi.advanceTimersByTimeAsync(4000)
    await vi.waitFor(() => expect(kept()).toEqual([first]))
    vi.useRealTimers()
  })

  test('that the service keeps shows again, with its word', async () => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true })
    sandbox.answer('/mkt/ccx/remove', 500)
    const controller = await remove(0)
    await vi.advanceTimersByTimeAsync(4000)
    await vi.waitFor(() => expect(notices.at(-1)).toBe('Falha ao remover cartão'))
    expect(shown(controller)).toEqual(kept())
    vi.useRealTimers()
  })
})

describe('two cards', () => {
  /** 1.771,27 in instalments, 1.631,27 at once. */
  async function open() {
    openPages(await createCheckoutWithDelivery(line(drill, 7)), 'Paymentpage')
    void push('NewCardPage')
    const form = new CardController(stack.top!.id)
    form.firstCard.setFields(typed)
    form.goToTwoCardScreen()
    const { card } = stack.top!.memoryOnly as { card: CreditCartModel }
    const controller = new TwoCardsController(card, false)
    controller.secondCard.setFields({ ...typed, number: visa })
    return controller
  }

  async function share(controller: TwoCardsController, value: number, first = 0, second = 0) {
    controller.setFirstCardValue(value)
    await controller.validateModal()
    await controller.setInstallmentsFirstCard(controller.installmentsFirstCard[first]!)
    controller.setInstallmentsTwoCard(controller.installmentsTwoCard[second]!)
  }

  test.each([
    [49.99, 'Valor abaixo do limite mínimo. Por favor, inserir valores acima de R$ 50,00'],
    [50, null],
    [1721.27, null],
    [1721.28, /^O valor no segundo cartão está abaixo do limite mínimo.*entre R\$ 50,00 e R\$ 1.721,27$/],
    [1771.28, 'Valor inserido é maior que o valor total da compra.'],
  ])('the first pays R$ %d', async (value, fault) => {
    const controller = await open()
    controller.setFirstCardValue(value)
    const told = controller.valueError?.replaceAll('\u00a0', ' ') ?? null
    if (fault instanceof RegExp) expect(told).toMatch(fault)
    else expect(told).toBe(fault)
    controller.dispose()
  })

  test('pay the whole order, with the interest of their plans; their codes are forgotten', async () => {
    const controller = await open()
    await share(controller, 500, 11, 2)
    const { firstCardValue, secondCardValue } = controller
    await controller.continueTwoCard()
    expect(notices).toEqual([])
    expect(page()).toBe('OrderSummaryPage')
    const checkout = scope.checkoutController
    expect(checkout.paymentTotalValue).toBeCloseTo(firstCardValue + secondCardValue)
    expect(checkout.paymentCards.map(({ cvvCard, installmentQuantity }) => [cvvCard, installmentQuantity])).toEqual([
      ['', 12],
      ['', 3],
    ])
    expect(findCart(checkout.checkoutId)!.payment).toMatchObject({ cards: [{ lastFour: '6673' }, { lastFour: '4585' }] })
    controller.dispose()
  })

  test('the same card twice is refused; what was typed stays, and one card alone can pay', async () => {
    const controller = await open()
    controller.secondCard.setFields({ number: master })
    await share(controller, 500)
    await controller.continueTwoCard()
    expect(notices).toEqual([expect.stringContaining('Você inseriu dois cartões iguais.')])
    expect(controller.selectedInstallmentTwoCard).toBeDefined()
    controller.dispose()
  })

  test('above the price in cash the customer is asked; "Cancelar" begins anew, "Continuar" leaves out one payment', async () => {
    const controller = await open()
    controller.setFirstCardValue(1650)
    const refused = controller.validateModal()
    ;(await dialog()).close(false)
    await refused
    expect(controller).toMatchObject({ firstCardValue: 0, installmentsFirstCard: [] })

    controller.setFirstCardValue(1650)
    const agreed = controller.validateModal()
    ;(await dialog()).close(true)
    await agreed
    expect(controller.installmentsFirstCard[0]!.quantidadeParcelas).toBe(2)
    controller.dispose()
  })

  test('plans that can’t be had are asked for again; those of an earlier amount never show', async () => {
    const controller = await open()
    sandbox.drop('/parcelamento-dois-cartoes')
    controller.setFirstCardValue(500)
    await controller.validateModal()
    expect(controller).toMatchObject({ failedCard: 'primeiro', isLoading: false })
    sandbox.heal()
    const late = controller.retry()
    controller.setFirstCardValue(600)
    await controller.validateModal()
    await late
    expect(controller.installmentsFirstCard[0]!.valorTotal).toBe(600)
    controller.dispose()
  })

  test('a saved one and a new one, which is kept as the customer wanted', async () => {
    await open()
    const [saved] = scope.userController.user!.cards
    const controller = new TwoCardsController(CreditCartModel.of({ ...saved }), true)
    expect(controller.savedCards).toHaveLength(cardsBefore.length - 1)
    controller.setCvv('primeiro', '739')
    controller.secondCard.setFields({ ...typed, number: visa })
    controller.secondCard.setSaveAfterPayment(true)
    await share(controller, 500)
    await controller.continueTwoCard()
    expect([page(), notices]).toEqual(['OrderSummaryPage', []])
    expect(kept()).toEqual([...cardsBefore.map(({ numeroCartao }) => numeroCartao.slice(-4)), '4585'])
    controller.dispose()
  })

  test('a saved card must be chosen where the customer wanted one, though another is typed', async () => {
    const controller = await open()
    await share(controller, 500)
    controller.setSeeSaveCards(true)
    await controller.continueTwoCard()
    expect(notices).toEqual(['Selecione o segundo cartão.'])
    controller.setTwoCardSelected(controller.savedCards[0]!)
    controller.setCvv('segundo', '739')
    controller.setInstallmentsTwoCard(controller.installmentsTwoCard[0]!)
    await controller.continueTwoCard()
    expect(page()).toBe('OrderSummaryPage')
    expect(scope.userController.user!.cards[0]!.cvvCard).toBe('')
    controller.dispose()
  })
})
