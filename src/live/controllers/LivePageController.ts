import { scope } from '#/appConfig/scope'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { localTime } from '#/core/functions/dates'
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
import { push } from '#/routes/stack'

/** Seconds between two looks at what is on sale. */
const pause = 3
const untilClosed = 5000

/** One live sale, as its host moves it on. */
export class LivePageController extends ChangeNotifier {
  live?: LiveModel
  /** None until they are known. */
  offers?: LiveOfferModel[]
  questions: LiveQuestionModel[] = []
  /** Codes of those who may not write in the chat. */
  blocked: number[] = []
  isLoading = false
  hasFailed = false
  message = ''
  isSending = false
  /** The answer that was given to each question. */
  answers = new Map<string, string>()
  #stops: (() => void)[] = []

  constructor(readonly id: string) {
    super()
    void this.load()
  }

  override dispose() {
    for (const stop of this.#stops) stop()
    super.dispose()
  }

  load = () =>
    this.during('isLoading', async () => {
      const on = await fetchLive().catch(() => undefined)
      this.hasFailed = !on
      this.live = on ? on.find(({ id }) => id === this.id) : this.live
      if (this.live && !this.#stops.length && !this.isDisposed) this.#join()
    })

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
    void setDocument(placeOf(this.id, 'online'), crypto.randomUUID(), { total: '1' })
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
    return this.offers?.slice(0, this.live?.limit)
  }

  get question() {
    return this.questions.find(({ isOpen }) => isOpen)
  }

  openOffer({ id, partner, ppl }: LiveOfferModel) {
    const { checkoutController: checkout, userController } = scope
    void increment(placeOf(this.id, 'produtos'), id, 'clicks')
    if (partner && partner !== '000') {
      checkout.partnerLink = [partner, localTime()]
      void checkout.getDeeplinkSaved(userController.user).catch(() => undefined)
    }
    void push('ProductDetailPage', { productId: 0, pplCode: ppl })
  }

  /** Each viewer answers once. A right answer closes the question for all a moment later, wherever its viewer is by then. */
  answer({ id, right }: LiveQuestionModel, key: string, user: UserModel) {
    if (this.answers.has(id)) return
    this.answers.set(id, key)
    OurSnackbar.snackBarOf(false, 'Resposta enviada')
    this.notifyListeners()
    if (key !== right) return
    const { city = '', state = '', ddd = '', phone = '' } = user.addresses[0] ?? {}
    void addDocument(placeOf(this.id, 'perguntas', id, 'respostas'), {
      codCliente: user.idClient,
      nome: user.name,
      cidade: city,
      estado: state,
      telefone: phone && `(${ddd}) ${phone.slice(ddd.length)}`,
      resposta: key,
      hora: new Date().toISOString(),
    })
    setTimeout(() => void updateDocument(placeOf(this.id, 'perguntas'), id, { exibe: false }), untilClosed)
  }

  type(message: string) {
    this.message = message
    this.notifyListeners()
  }

  /** What the store has not taken stays in the field. */
  send = (user: UserModel) =>
    this.during('isSending', async () => {
      const { message } = this
      const now = new Date()
      const isTaken =
        !message.trim() ||
        (await addDocument(placeOf(this.id, 'chat'), {
          ordem: now.toISOString(),
          from: user.name,
          codCli: user.idClient,
          cpf_cnpj: user.document,
          telefone: `(${user.dddCellPhone}) ${user.cellPhone}`,
          hora: `${now.getHours()}:${now.getMinutes()}`,
          msg: message,
        }))
      if (isTaken) this.message = ''
      else OurSnackbar.snackBarOf(true, 'Não foi possível enviar sua mensagem')
    })
}

const inOrder = <T extends { order: number }>(list: T[]) => list.sort((one, other) => one.order - other.order)
