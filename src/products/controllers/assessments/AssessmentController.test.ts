import { beforeEach, expect, test } from 'vitest'
import { sandbox } from '#sandbox/index'
import { signIn, startVisit } from '../product/fixtures'
import { ProductRatingController } from '../product/ProductRatingController'
import { AssessmentController } from './AssessmentController'
import { validateReview } from './validateReview'

const required = 'este campo é requerido'
const written = { stars: 5, title: '', text: '', video: '' }
const rules = { minReviewLength: 30, isVideoInvalid: false, isTextLocked: false, isVideoLocked: false }
const long = 'x'.repeat(30)

test.each([
  ['nothing', { stars: 0 }, {}, { stars: 'toque nas estrelas para avaliar', title: required, text: required, video: required }],
  ['a video alone', { video: 'https://youtu.be/a' }, {}, {}],
  ['words alone', { title: 'Bom', text: long }, {}, {}],
  ['a title without a text', { title: 'Bom' }, {}, { text: required }],
  ['a text without a title', { text: long }, {}, { title: required }],
  [
    'short words',
    { title: ' Oi ', text: 'curto' },
    {},
    { title: 'por favor, forneça ao menos 3 caracteres.', text: 'por favor, forneça ao menos 30 caracteres.' },
  ],
  ['a link that is no video', { video: 'x' }, { isVideoInvalid: true }, { video: 'url do vídeo inválida ou vídeo não existe' }],
  ['words that are approved, without a video', { title: 'Bom', text: long }, { isTextLocked: true }, { video: required }],
])('%s', (_, part, rule, faults) => {
  const found = validateReview({ ...written, ...part }, { ...rules, ...rule })
  expect(Object.fromEntries(Object.entries(found).filter(([, fault]) => fault))).toEqual(faults)
})

let ratings: ProductRatingController
let notices: string[]

beforeEach(async () => {
  notices = startVisit()
  ratings = new ProductRatingController()
})

test('a review is sent once, and shown though its reply was lost', async () => {
  const user = signIn({ codCliente: 1003 })
  await ratings.getMyRatings()
  const [entry] = ratings.toReview
  const form = new AssessmentController(user, entry!, ratings)
  form.setFields({ stars: 4, title: 'Muito bom', text: 'Uso todo dia na oficina, recomendo.' })
  sandbox.lose('POST https://product.sandbox/avaliacao')
  await Promise.all([form.buttonAction(), form.buttonAction()])
  expect(entry!.avaliacao).toMatchObject({ nota: 4, titulo: 'Muito bom', statusTexto: 'AG' })
  expect(ratings.reviewed).toContain(entry)
  expect(notices).toEqual(['✓ Avaliação inserida com sucesso'])
})

test('a review that never arrived is told so; one that another phone has written comes into its place', async () => {
  const user = signIn({ codCliente: 1002 })
  await ratings.getMyRatings()
  const [entry] = ratings.toReview
  const unread = { ...entry! }
  const written = { stars: 5, title: 'Ótimo', text: 'Uso todo dia na oficina, recomendo.' }
  const form = new AssessmentController(user, entry!, ratings)
  form.setFields(written)
  sandbox.drop('POST https://product.sandbox/avaliacao')
  await form.buttonAction()
  sandbox.heal()
  await form.buttonAction()

  const late = new AssessmentController(user, unread, ratings)
  late.setFields({ ...written, title: 'Bom' })
  await late.buttonAction()
  expect(late.draft.title).toBe('Ótimo')
  expect(notices).toEqual([
    '✗ Não foi possível inserir a avaliação',
    '✓ Avaliação inserida com sucesso',
    '✗ Você já avaliou este produto.',
  ])
})

test('a video that never arrived is not called sent, and stays typed, though the store has approved the words meanwhile', async () => {
  const user = signIn({ codCliente: 1002 })
  await ratings.getMyRatings()
  const entry = ratings.reviewed.find(({ avaliacao }) => avaliacao!.statusTexto === 'AG')!
  const form = new AssessmentController(user, entry, ratings)
  form.setFields({ video: 'https://youtu.be/oficina' })
  const approved = { ...entry, avaliacao: { ...entry.avaliacao, statusTexto: 'AP' } }
  sandbox.drop('PUT https://product.sandbox/avaliacao')
  sandbox.answer('/avaliacao/cliente', 200, { meta: { totalpages: 1 }, results: [approved] })
  await form.buttonAction()
  expect(notices).toEqual(['✗ Não foi possível alterar a avaliação'])
  expect(form.draft.video).toBe('https://youtu.be/oficina')
  expect(form.isTextLocked).toBe(true)
})

test('what the store refuses is told beside its field, and what was typed stays', async () => {
  const user = signIn({ codCliente: 1002 })
  await ratings.getMyRatings()
  await ratings.getMyRatings()
  const rejected = ratings.reviewed.find(({ avaliacao }) => avaliacao!.statusTexto === 'RE')!
  const form = new AssessmentController(user, rejected, ratings)
  expect(form.isRejected).toBe(true)
  form.redoReview()
  form.setFields({ title: 'Que porcaria' })
  await form.buttonAction()
  expect(form.errors.title).toBe('Retire as palavras ofensivas.')
  expect(form.draft.title).toBe('Que porcaria')
  form.setFields({ title: 'Bom produto' })
  await form.buttonAction()
  expect(rejected.avaliacao).toMatchObject({ statusTexto: 'AG' })
})
