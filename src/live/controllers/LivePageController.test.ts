/*
 * Drives a live sale's controller directly, without rendering anything, and reads the effects from
 * the controller, the checkout controller in scope and the sandbox's documents. openLive signs a
 * customer in and waits for the question and the offers, which arrive separately.
 */
import { expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { CheckoutController } from '#/checkout/controllers/CheckoutController'
import { UserController } from '#/user/controllers/UserController'
import { documentsOf } from '#sandbox/documents/collections'
import { sandbox } from '#sandbox/index'
import { LivePageController } from './LivePageController'

const place = 'live_vendas/torvale-ao-vivo'

async function openLive() {
  scope.checkoutController = new CheckoutController()
  scope.userController = new UserController()
  await scope.userController.signIn(1001)
  const controller = new LivePageController('torvale-ao-vivo')
  await vi.waitFor(() => expect(controller.question).toBeDefined())
  await vi.waitFor(() => expect(controller.offers).toBeDefined())
  return { controller, user: scope.userController.user! }
}

test('an offer counts its taps and credits its partner', async () => {
  const { controller } = await openLive()
  const [first, second] = controller.offers!
  // The offer without a partner is tapped first, because a partner credited by the other one would
  // still be there for the empty check.
  controller.openOffer(second!)
  expect(scope.checkoutController.partnerLink).toEqual([])
  controller.openOffer(first!)
  expect(scope.checkoutController.partnerLink[0]).toBe('7001')
  await vi.waitFor(() => expect(documentsOf(`${place}/produtos`)[0]?.fields.clicks).toBe(1))
  controller.dispose()
})

test('one answer for each viewer; a right one closes the question though the viewer has left', async () => {
  const { controller, user } = await openLive()
  const question = controller.question!
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  controller.answer(question, question.right, user)
  // The repeated answer must add nothing, which is why one document is expected below.
  controller.answer(question, question.right, user)
  controller.dispose()
  await vi.waitFor(() => expect(documentsOf(`${place}/perguntas/${question.id}/respostas`)).toHaveLength(1))
  // The async variant lets pending promises run between timers, so work that a timer starts can go
  // on.
  await vi.advanceTimersByTimeAsync(5000)
  vi.useRealTimers()
  await vi.waitFor(() =>
    expect(documentsOf(`${place}/perguntas`)[0]?.fields).toMatchObject({ exibe: false, titulo: question.title }),
  )
})

test('a message that did not arrive stays in the field', async () => {
  const controller = new LivePageController('torvale-ao-vivo')
  // No sign-in happens here: the customer is the one that an earlier openLive left in scope.
  const { user } = scope.userController
  controller.type('Tem em 220V?')
  sandbox.answer('/chat', 500)
  await controller.send(user!)
  expect(controller.message).toBe('Tem em 220V?')
  sandbox.heal()
  // The same text goes out again without being retyped, and only this second attempt leaves a
  // document.
  await controller.send(user!)
  expect(controller.message).toBe('')
  expect(documentsOf(`${place}/chat`)).toHaveLength(1)
  controller.dispose()
})
