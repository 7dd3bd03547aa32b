import { scope } from '#/appConfig/scope'
import { shopClock, shopTime } from '#/core/functions/dates'
import { Loaded } from '#/core/Loaded'
import { read } from '#/core/models/read'
import type { UserModel } from '#/core/models/UserModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { LiveOfferModel } from '#/live/models/LiveOfferModel'
import { LiveQuestionModel } from '#/live/models/LiveQuestionModel'
import { fetchLive, type LiveModel, placeOf } from '#/live/repository/broadcasts'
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
const pause = 3
const untilClosed = 5000

/** One live sale, as its host moves it on; null once it is over. */
export class LivePageController extends Loaded<LiveModel | null> {
  /** None until they are known. */
  offers?: LiveOfferModel[]
  questions: LiveQuestionModel[] = []
  /** Codes of those who may not write in the chat. */
  blocked: number[] = []
  isSending = false
  /** The answer that was given to each question. */
  answers = new Map<string, string>()
  /** Questions whose answer has been looked at. */
  #done = new Set<string>()
  #stops: (() => void)[] = []

  constructor(readonly id: string) {
    super(async () => {
      const { value: on, failure } = await fetchLive()
      if (failure) return { failure }
      const live = on.find(each => each.id === id) ?? null
      if (live && !this.#stops.length && !this.isDisposed) this.#join()
      return { value: live }
    })
  }

  override dispose() {
    for (const stop of this.#stops) stop()
    super.dispose()
  }

  #join() {
    this.#stops = [
      this.#watch('produtos', documents => {
        this.offers = inOrder(documents.map(LiveOfferModel.fromDocument))
      }),
      this.#watch('perguntas', documents => {
        this.questions = inOrder(documents.map(LiveQuestionModel.fromDocument))
      }),
      this.#watch('bloqueados', documents => {
        this.blocked = documents.map(({ fields }) => read(fields).integer('codCli'))
      }),
    ]
    void setDocument(placeOf(this.id, 'online'), randomId(), { total: '1' })
  }

  #watch(name: string, keep: (documents: StoredDocument[]) => void) {
    const follow = (documents: StoredDocument[]) => {
      keep(documents)
      this.notifyListeners()
    }
    return watchCollection(placeOf(this.id, name), follow, { seconds: pause })
  }

  /** Offers past the host's limit wait. */
  get shownOffers() {
    return this.offers?.slice(0, this.value?.limit)
  }

  /** The offers wait for it. */
  get question() {
    return this.questions.find(({ id, isOpen }) => isOpen && !this.#done.has(id))
  }

  openOffer({ id, partner, ppl }: LiveOfferModel) {
    void increment(placeOf(this.id, 'produtos'), id, 'clicks')
    if (partner && partner !== '000') scope.checkoutController.followPartner([partner, shopTime()])
    void push('ProductDetailPage', { productId: 0, pplCode: ppl })
  }

  /** Each viewer answers once. A right answer closes the question for all a moment later, wherever its viewer is by then. */
  async answer({ id, right }: LiveQuestionModel, key: string, user: UserModel) {
    if (this.answers.has(id)) return
    this.answers.set(id, key)
    this.notifyListeners()
    // only right ones are kept
    if (key === right && !(await this.#keepAnswer(id, key, user))) {
      this.answers.delete(id)
      this.notifyListeners()
      return OurSnackbar.snackBarOf(true, 'Não foi possível enviar sua resposta')
    }

    OurSnackbar.snackBarOf(false, 'Resposta enviada')
    setTimeout(() => {
      this.#done.add(id)
      this.notifyListeners()
      if (key === right) void updateDocument(placeOf(this.id, 'perguntas'), id, { exibe: false })
    }, untilClosed)
  }

  #keepAnswer(question: string, key: string, user: UserModel) {
    const { city = '', state = '', ddd = '', phone = '' } = user.addresses[0] ?? {}
    return addDocument(placeOf(this.id, 'perguntas', question, 'respostas'), {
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
  send = (message: string, user: UserModel) =>
    this.during('isSending', async () => {
      const { hour, minute } = shopClock()
      const isTaken =
        !message.trim() ||
        (await addDocument(placeOf(this.id, 'chat'), {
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

const inOrder = <T extends { order: number }>(list: T[]) => list.sort((one, other) => one.order - other.order)
