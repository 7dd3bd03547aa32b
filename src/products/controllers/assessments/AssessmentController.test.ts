/*
 * Checks the review form in two ways. The table calls `validateReview` directly, while the later
 * tests sign a customer in, load entries with `getMyRatings`, and drive an `AssessmentController`
 * through `setFields` and `buttonAction` against the sandbox. The controller writes a saved review
 * into the entry it was given, so the tests read results from that object as well as from
 * `notices`. A sandbox fault must be set before the button is pressed, because it decides what
 * happens to that request.
 */
import { beforeEach, expect, test } from 'vitest'
import { sandbox } from '#sandbox/index'
import { resetAppAndCollectNotices, signIn } from '../product/fixtures'
import { ProductRatingController } from '../product/ProductRatingController'
import { AssessmentController } from './AssessmentController'
import { validateReview } from './validateReview'

const required = 'este campo é requerido'
/**
 * Has valid stars and nothing else, so a row names just the fields it changes, and an error for
 * the stars appears only in the row that sets them to 0.
 */
const onlyStars = { stars: 5, title: '', text: '', video: '' }
const rules = { minReviewLength: 30, isVideoInvalid: false, isTextLocked: false, isVideoLocked: false }
/**
 * Exactly `minReviewLength` characters: 30 < 30 is false, so the shortest permitted text passes.
 */
const longText = 'x'.repeat(30)

// Whether a field is required depends on the untrimmed neighbour, but its own length is trimmed. A
// title of ' ' next to a video therefore makes the text required, while the title itself counts as
// empty and optional. ' Oi ' counts as 2 characters, below the minimum of 3.
test.each([
  ['nothing', { stars: 0 }, {}, { stars: 'toque nas estrelas para avaliar', title: required, text: required, video: required }],
  ['a video alone', { video: 'https://youtu.be/a' }, {}, {}],
  ['a video and a title of spaces', { video: 'https://youtu.be/a', title: ' ' }, {}, { text: required }],
  ['a title and a text', { title: 'Bom', text: longText }, {}, {}],
  ['a title without a text', { title: 'Bom' }, {}, { text: required }],
  ['a text without a title', { text: longText }, {}, { title: required }],
  [
    'a title and a text that are too short',
    { title: ' Oi ', text: 'curto' },
    {},
    { title: 'por favor, forneça ao menos 3 caracteres.', text: 'por favor, forneça ao menos 30 caracteres.' },
  ],
  ['a link without a video', { video: 'x' }, { isVideoInvalid: true }, { video: 'url do vídeo inválida ou vídeo não existe' }],
  ['an approved text without a video', { title: 'Bom', text: longText }, { isTextLocked: true }, { video: required }],
  [
    'an approved text that is too short today, and a video',
    { title: 'Bom', text: 'curto', video: 'https://youtu.be/a' },
    { isTextLocked: true },
    {},
  ],
])('a review with %s has the right errors', (_, fields, changedRules, expected) => {
  const errors = validateReview({ draft: { ...onlyStars, ...fields }, ...rules, ...changedRules })
  // `validateReview` returns a key for each of the four fields, undefined where nothing is wrong.
  // Those are dropped, so a row lists only real errors.
  expect(Object.fromEntries(Object.entries(errors).filter(([, error]) => error))).toEqual(expected)
})

let ratings: ProductRatingController
let notices: string[]

beforeEach(async () => {
  notices = resetAppAndCollectNotices()
  ratings = new ProductRatingController()
})

test('after a double tap a review is sent once, and is shown as saved even if the answer gets lost', async () => {
  const user = signIn({ codCliente: 1003 })
  await ratings.getMyRatings()
  const [entry] = ratings.toReview
  const form = new AssessmentController(user, entry!, ratings)
  // The space at the end matters: after a lost answer, the reloaded review is compared with the
  // sent one as JSON, and an untrimmed text would make them differ.
  form.setFields({ stars: 4, title: 'Muito bom', text: 'Uso todo dia na oficina, recomendo. ' })
  // `lose` lets the request arrive but not its answer, so the form has to find out by reloading
  // that the review was saved. `drop`, used below, stops the request itself.
  sandbox.lose('POST https://product.sandbox/avaliacao')
  await Promise.all([form.buttonAction(), form.buttonAction()])
  expect(entry!.avaliacao).toMatchObject({ nota: 4, titulo: 'Muito bom', statusTexto: 'AG' })
  // `toContain` compares by identity: the entry itself must have moved to the other list, not a
  // copy of it.
  expect(ratings.reviewed).toContain(entry)
  expect(notices).toEqual(['✓ Avaliação inserida com sucesso'])
})

test('a customer learns if a review hasn’t arrived; if another phone has already written one, the form shows that', async () => {
  const user = signIn({ codCliente: 1002 })
  await ratings.getMyRatings()
  const [entry] = ratings.toReview
  // Copied before the first form saves, so it keeps having no review, like a list loaded earlier
  // on another phone. A shallow copy is enough, because the controller replaces `avaliacao` and
  // doesn't change its contents.
  const outdatedEntry = { ...entry! }
  const review = { stars: 5, title: 'Ótimo', text: 'Uso todo dia na oficina, recomendo.' }
  const form = new AssessmentController(user, entry!, ratings)
  form.setFields(review)
  sandbox.drop('POST https://product.sandbox/avaliacao')
  await form.buttonAction()
  sandbox.heal()
  // A failed attempt leaves the draft as it was, so the same review can be sent again without
  // another `setFields`.
  await form.buttonAction()

  const otherPhone = new AssessmentController(user, outdatedEntry, ratings)
  otherPhone.setFields({ ...review, title: 'Bom' })
  await otherPhone.buttonAction()
  // The reload finds a review where `outdatedEntry` had none, and shows it. 'Bom' isn't put back,
  // because the text of the loaded review is locked.
  expect(otherPhone.draft.title).toBe('Ótimo')
  expect(notices).toEqual([
    '✗ Não foi possível inserir a avaliação',
    '✓ Avaliação inserida com sucesso',
    '✗ Você já avaliou este produto.',
  ])
})

test('a video link that hasn’t arrived stays in its field, also if the store has approved the text meanwhile', async () => {
  const user = signIn({ codCliente: 1002 })
  await ratings.getMyRatings()
  const entry = ratings.reviewed.find(({ avaliacao }) => avaliacao!.statusTexto === 'AG')!
  const form = new AssessmentController(user, entry, ratings)
  form.setFields({ video: 'https://youtu.be/oficina' })
  // Differs from the old review in its status but lacks the new video. The reload thus sees a
  // change that isn't the one sent: it must report a failure and put the typed link back.
  const approved = { ...entry, avaliacao: { ...entry.avaliacao, statusTexto: 'AP' } }
  sandbox.drop('PUT https://product.sandbox/avaliacao')
  sandbox.answer('/avaliacao/cliente', 200, { meta: { totalpages: 1 }, results: [approved] })
  await form.buttonAction()
  expect(notices).toEqual(['✗ Não foi possível alterar a avaliação'])
  expect(form.draft.video).toBe('https://youtu.be/oficina')
  expect(form.isTextLocked).toBe(true)
})

test('if the store refuses a field, its error appears there and the customer’s text stays', async () => {
  const user = signIn({ codCliente: 1002 })
  await ratings.getMyRatings()
  await ratings.getMyRatings()
  const rejected = ratings.reviewed.find(({ avaliacao }) => avaliacao!.statusTexto === 'RE')!
  const form = new AssessmentController(user, rejected, ratings)
  expect(form.mustReadRejection).toBe(true)
  form.startRewritingRejectedReview()
  form.setFields({ title: 'Que porcaria' })
  await form.buttonAction()
  expect(form.errors.title).toBe('Retire as palavras ofensivas.')
  expect(form.draft.title).toBe('Que porcaria')
  // The error from the store doesn't block this attempt, because `buttonAction` replaces `errors`
  // with a new validation before it decides whether to send.
  form.setFields({ title: 'Bom produto' })
  await form.buttonAction()
  expect(rejected.avaliacao).toMatchObject({ statusTexto: 'AG' })
})
