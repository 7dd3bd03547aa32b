import { scope } from '#/appConfig/scope'
import { shopDateParts, shopTimestamp } from '#/core/functions/dates'
import { Loader } from '#/core/Loader'
import { read } from '#/core/models/read'
import type { UserModel } from '#/core/models/UserModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { LiveOfferModel } from '#/live/models/LiveOfferModel'
import { LiveQuestionModel } from '#/live/models/LiveQuestionModel'
import { buildPath, fetchCurrentBroadcasts, type LiveModel } from '#/live/repository/broadcasts'
import {
  addDocument,
  increment,
  type StoredDocument,
  setDocument,
  updateDocument,
  watchCollection,
} from '#/platform/documentStore'
import { randomId } from '#/platform/randomId'
import { push } from '#/routes/stack'

/** Seconds between two looks at what is on sale. */
const pollSeconds = 3
const questionCloseDelay = 5000

/** One live sale, as its host moves it on; null once it is over. */
export class LivePageController extends Loader<LiveModel | null> {
  /** None until they are known. */
  offers?: LiveOfferModel[]
  questions: LiveQuestionModel[] = []
  /** Codes of those who may not write in the chat. */
  blockedCustomerIds: number[] = []
  isSending = false
  /** The answer that was given to each question. */
  chosenAnswers = new Map<string, string>()
  /** Questions whose answer has been looked at. */
  #closedQuestions = new Set<string>()
  #stopListening: (() => void)[] = []

  constructor(readonly id: string) {
    super(async () => {
      const { value: on, failure } = await fetchCurrentBroadcasts()
      if (failure) return { failure }
      const live = on.find(each => each.id === id) ?? null
      if (live && !this.#stopListening.length && !this.isDisposed) this.#startWatching()
      return { value: live }
    })
  }

  override dispose() {
    for (const stop of this.#stopListening) stop()
    super.dispose()
  }

  #startWatching() {
    this.#stopListening = [
      this.#watchCollection('produtos', documents => {
        this.offers = sortByOrder(documents.map(LiveOfferModel.fromDocument))
      }),
      this.#watchCollection('perguntas', documents => {
        this.questions = sortByOrder(documents.map(LiveQuestionModel.fromDocument))
      }),
      this.#watchCollection('bloqueados', documents => {
        this.blockedCustomerIds = documents.map(({ fields }) => read(fields).integer('codCli'))
      }),
    ]
    void setDocument(buildPath(this.id, 'online'), randomId(), { total: '1' })
  }

  #watchCollection(name: string, keep: (documents: StoredDocument[]) => void) {
    const follow = (documents: StoredDocument[]) => {
      keep(documents)
      this.notifyListeners()
    }
    return watchCollection(buildPath(this.id, name), follow, { seconds: pollSeconds })
  }

  /** Offers past the host's limit wait. */
  get shownOffers() {
    return this.offers?.slice(0, this.value?.limit)
  }

  /** The offers wait for it. */
  get currentQuestion() {
    return this.questions.find(({ id, isOpen }) => isOpen && !this.#closedQuestions.has(id))
  }

  openOffer({ id, partner, ppl }: LiveOfferModel) {
    void increment(buildPath(this.id, 'produtos'), id, 'clicks')
    if (partner && partner !== '000') scope.checkoutController.setPartnerLink([partner, shopTimestamp()])
    void push('ProductDetailPage', { productId: 0, pplCode: ppl })
  }

  /** Each viewer answers once. A right answer closes the question for all a moment later, wherever its viewer is by then. */
  async answerQuestion({ id, correctAnswer }: LiveQuestionModel, key: string, user: UserModel) {
    if (this.chosenAnswers.has(id)) return
    this.chosenAnswers.set(id, key)
    this.notifyListeners()
    // only right ones are kept
    if (key === correctAnswer && !(await this.#saveAnswer(id, key, user))) {
      this.chosenAnswers.delete(id)
      this.notifyListeners()
      return OurSnackbar.snackBarOf(true, 'Não foi possível enviar sua resposta')
    }

    OurSnackbar.snackBarOf(false, 'Resposta enviada')
    setTimeout(() => {
      this.#closedQuestions.add(id)
      this.notifyListeners()
      if (key === correctAnswer) void updateDocument(buildPath(this.id, 'perguntas'), id, { exibe: false })
    }, questionCloseDelay)
  }

  #saveAnswer(question: string, key: string, user: UserModel) {
    const { city = '', state = '', ddd = '', phone = '' } = user.addresses[0] ?? {}
    return addDocument(buildPath(this.id, 'perguntas', question, 'respostas'), {
      codCliente: user.idClient,
      nome: user.name,
      cidade: city,
      estado: state,
      telefone: phone && `(${ddd}) ${phone.slice(ddd.length)}`,
      resposta: key,
      hora: new Date().toISOString(),
    })
  }

  /** Whether the store has taken a message. */
  sendMessage = (message: string, user: UserModel) =>
    this.runWithFlag('isSending', async () => {
      const { hour, minute } = shopDateParts()
      const isTaken =
        !message.trim() ||
        (await addDocument(buildPath(this.id, 'chat'), {
          ordem: new Date().toISOString(),
          from: user.name,
          codCli: user.idClient,
          cpf_cnpj: user.document,
          telefone: `(${user.dddCellPhone}) ${user.cellPhone}`,
          hora: `${hour}:${minute}`,
          msg: message,
        }))
      if (!isTaken) OurSnackbar.snackBarOf(true, 'Não foi possível enviar sua mensagem')
      return isTaken
    })
}

const sortByOrder = <T extends { order: number }>(list: T[]) => list.sort((one, other) => one.order - other.order)
