import { scope } from '#/appConfig/scope'
import { getShopDateParts, getShopTimestamp } from '#/core/functions/dates'
import { Loader } from '#/core/Loader'
import { read } from '#/core/models/read'
import type { UserModel } from '#/core/models/UserModel'
import { showError, showInfo } from '#/core/OurSnackbar'
import { LiveOfferModel } from '#/live/models/LiveOfferModel'
import { LiveQuestionModel } from '#/live/models/LiveQuestionModel'
import { buildPath, fetchCurrentBroadcasts, type LiveModel } from '#/live/repository/broadcasts'
import {
  addDocument,
  incrementField,
  type StoredDocument,
  saveDocument,
  updateDocument,
  watchCollection,
} from '#/platform/documentStore'
import { randomId } from '#/platform/randomId'
import { push } from '#/routes/stack'

/** Seconds between two requests for the sale's offers, quiz questions and blocked customers. */
const pollSeconds = 3
/** Milliseconds that a question stays visible after the customer's answer. */
const questionCloseDelay = 5000

/** Loads a live sale, and keeps its offers and questions up to date. The value is null if the sale has ended. */
export class LivePageController extends Loader<LiveModel | null> {
  /** Undefined until they are loaded. */
  offers?: LiveOfferModel[]
  questions: LiveQuestionModel[] = []
  /** Customers who may not write in the chat. */
  blockedCustomerIds: number[] = []
  isSending = false
  /** The customer's answers by the id of the question. */
  chosenAnswers = new Map<string, string>()
  /** The ids of answered questions that are no longer shown. */
  #closedQuestions = new Set<string>()
  #stopFunctions: (() => void)[] = []

  constructor(readonly id: string) {
    super(async () => {
      const { value: broadcasts, failure } = await fetchCurrentBroadcasts()
      if (failure) return { failure }
      const live = broadcasts.find(broadcast => broadcast.id === id) ?? null
      const isWatching = this.#stopFunctions.length > 0
      if (live && !isWatching && !this.isDisposed) {
        this.#watchCollections()
        this.#countViewer()
      }
      return { value: live }
    })
  }

  override dispose() {
    for (const stop of this.#stopFunctions) stop()
    super.dispose()
  }

  #watchCollections() {
    this.#stopFunctions = [
      this.#watchDocuments('produtos', documents => {
        this.offers = sortByOrder(documents.map(LiveOfferModel.fromDocument))
      }),
      this.#watchDocuments('perguntas', documents => {
        this.questions = sortByOrder(documents.map(LiveQuestionModel.fromDocument))
      }),
      this.#watchDocuments('bloqueados', documents => {
        this.blockedCustomerIds = documents.map(({ fields }) => read(fields).integer('codCli'))
      }),
    ]
  }

  /** Adds a document to the collection "online", in which each document stands for one visit of the page. */
  #countViewer() {
    void saveDocument(buildPath(this.id, 'online'), randomId(), { total: '1' })
  }

  /** Returns a function that stops watching. */
  #watchDocuments(collection: string, setDocuments: (documents: StoredDocument[]) => void) {
    const setDocumentsAndNotify = (documents: StoredDocument[]) => {
      setDocuments(documents)
      this.notifyListeners()
    }
    return watchCollection(buildPath(this.id, collection), setDocumentsAndNotify, { seconds: pollSeconds })
  }

  get shownOffers() {
    return this.offers?.slice(0, this.value?.limit)
  }

  /** The question that the page shows in place of the offers. It stays for a moment after the customer's answer. */
  get currentQuestion() {
    return this.questions.find(({ id, isOpen }) => isOpen && !this.#closedQuestions.has(id))
  }

  openOffer({ id, partner, ppl }: LiveOfferModel) {
    void incrementField(buildPath(this.id, 'produtos'), id, 'clicks')
    if (partner) scope.checkoutController.setAndSavePartnerLink([partner, getShopTimestamp()]) // the partner earns on a purchase
    // the page finds the product by the code of its exclusive price, so it needs no id
    void push('ProductDetailPage', { productId: 0, pplCode: ppl })
  }

  /** A customer can answer once. A right answer closes the question for all viewers 5 seconds later. */
  async answerQuestion({ id, correctAnswer }: LiveQuestionModel, answerKey: string, user: UserModel) {
    if (this.chosenAnswers.has(id)) return
    this.chosenAnswers.set(id, answerKey)
    this.notifyListeners()
    // only right answers are saved, and they close the question for all viewers
    const isCorrect = answerKey === correctAnswer
    const hasFailed = isCorrect && !(await this.#saveAnswer(id, answerKey, user))
    if (hasFailed) return this.#forgetAnswerAndShowError(id)
    showInfo('Resposta enviada') // after a wrong answer too
    setTimeout(() => this.#closeQuestion(id, { isForAllViewers: isCorrect }), questionCloseDelay)
  }

  #closeQuestion(questionId: string, { isForAllViewers }: { isForAllViewers: boolean }) {
    this.#closedQuestions.add(questionId)
    this.notifyListeners()
    // a right answer closes the question for all viewers, even if this customer has left the page
    if (isForAllViewers) void updateDocument(buildPath(this.id, 'perguntas'), questionId, { exibe: false })
  }

  #forgetAnswerAndShowError(questionId: string) {
    this.chosenAnswers.delete(questionId)
    this.notifyListeners()
    showError('Não foi possível enviar sua resposta')
  }

  #saveAnswer(questionId: string, answerKey: string, user: UserModel) {
    const { city = '', state = '', ddd = '', phone = '' } = user.addresses[0] ?? {}
    const numberWithoutAreaCode = phone.slice(ddd.length)
    return addDocument(buildPath(this.id, 'perguntas', questionId, 'respostas'), {
      codCliente: user.idClient,
      nome: user.name,
      cidade: city,
      estado: state,
      telefone: phone && `(${ddd}) ${numberWithoutAreaCode}`,
      resposta: answerKey,
      hora: new Date().toISOString(),
    })
  }

  /** Sends a message to the chat. Returns false if that fails, or undefined if the last message is still being sent. */
  sendMessage = (message: string, user: UserModel) =>
    this.runWithFlag('isSending', async () => {
      const isSent = await addDocument(buildPath(this.id, 'chat'), buildChatMessage(message, user))
      if (!isSent) showError('Não foi possível enviar sua mensagem')
      return isSent
    })
}

function buildChatMessage(message: string, user: UserModel) {
  const { hour, minute } = getShopDateParts()
  return {
    ordem: new Date().toISOString(),
    from: user.name,
    codCli: user.idClient,
    cpf_cnpj: user.document,
    telefone: `(${user.dddCellPhone}) ${user.cellPhone}`,
    hora: `${hour}:${minute}`, // the chat writes times without leading zeros: "9:5" is five past nine
    msg: message,
  }
}

const sortByOrder = <T extends { order: number }>(list: T[]) => list.sort((one, other) => one.order - other.order)
