/*
 * Renders the review page for a purchase that already has a review, and checks which label its
 * button shows for the states of text and video. The lookups wait for the button and fail if it
 * doesn't appear, so the tests need no separate `expect`.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { afterEach, beforeEach, test } from 'vitest'
import { resetAppAndCollectNotices, signIn, waitForDialog } from '#/products/controllers/product/fixtures'
import { ProductRatingController } from '#/products/controllers/product/ProductRatingController'
import { PurchasedProductModel } from '#/products/models/PurchasedProductModel'
import { NewAssessmentsPage } from './NewAssessmentsPage'
import '#/products/components/assessments/RejectionReasons'

beforeEach(() => {
  resetAppAndCollectNotices()
  signIn({})
})
afterEach(cleanup)

const button = (name: string) => screen.findByRole('button', { name })

/**
 * `state` is spread last, over a stored review with 4 stars, so a case names only the statuses it
 * is about.
 */
function openReview(state: object) {
  const entry = PurchasedProductModel.fromJson({ codProduto: 1009, avaliacao: { codAvaliacao: 7001, nota: 4, ...state } })
  render(<NewAssessmentsPage entry={entry} controller={new ProductRatingController()} />)
}

test('after seeing why a review was rejected, the customer can send it again', async () => {
  openReview({ statusTexto: 'RE', motivoReprovacaoTexto: '<ul><li>Fala da entrega.</li></ul>' })
  fireEvent.click(await button('Ver motivos de reprovação'))
  const reasons = await waitForDialog()
  // Closing with `true` is the answer that the customer wants to rewrite. `act` lets the page draw
  // the result before the next lookup.
  act(() => reasons.close(true))
  await button('Enviar avaliação')
})

// The third and fourth rows differ only in `statusVideo`: a rejected video can be replaced at
// once, a new one must wait.
test.each([
  ['rejected without a reason', { statusTexto: 'RE' }, 'Enviar avaliação'],
  ['waiting for approval', { statusTexto: 'AG' }, 'Avaliação em análise'],
  ['approved, but has a rejected video', { statusTexto: 'AP', statusVideo: 'RE' }, 'Enviar avaliação'],
  ['approved, but has a new video', { statusTexto: 'AP', statusVideo: 'AG' }, 'Avaliação em análise'],
  ['approved with its video', { statusTexto: 'AP', statusVideo: 'AP' }, 'Avaliação aprovado'],
])('the label of the button for a review that is %s', async (_, state, name) => {
  openReview(state)
  await button(name)
})

test('after typing a video for an approved text, the customer can see that the button sends it', async () => {
  openReview({ statusTexto: 'AP' })
  await button('Avaliação aprovado')
  // The typed address differs from the stored video, which turns the status label into an offer to
  // send.
  fireEvent.input(screen.getByLabelText('Adicionar vídeo'), { target: { value: 'https://youtu.be/a' } })
  await button('Enviar avaliação')
})
