/*
 * Shows the affiliate programme to a signed-in customer. The user and a configuration flag
 * together decide which buttons, badges and panels appear. Joining goes through the terms page and
 * leaving through a confirmation dialog: each waits for an answer, then calls the same controller
 * method with `true` or `false`. While the controller reports a change in progress, a veil with a
 * waiting message is added to the page.
 */
import { ScrollText } from 'lucide-react'
import { Data } from '#/appConfig/Data'
import { useController } from '#/core/ChangeNotifier'
import { AsyncContent } from '#/core/components/AsyncContent'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { LoadWidget } from '#/core/components/LoadWidget'
import { Panel } from '#/core/components/Panel'
import { Skeleton } from '#/core/components/Skeleton'
import type { UserModel } from '#/core/models/UserModel'
import { Environment } from '#/core/settings'
import { launchUrl } from '#/platform/launchUrl'
import { openDialog } from '#/routes/dialogs'
import { push } from '#/routes/stack'
import { AcceptedBadge } from '#/user/components/affiliateProgram/AcceptedBadge'
import { RequireSignIn } from '#/user/components/RequireSignIn'
import { AffiliateProgramController } from '#/user/controllers/affiliateProgram/AffiliateProgramController'
import styles from './AffiliateProgramPage.module.css'

/** The gradient darkens the photo, so that the white text on it is readable. */
const bannerImage = `linear-gradient(rgb(0 0 0 / 0.35) 0 0), url("${Environment.imageHost}/afiliados/topo_afiliados.jpg")`

/** Explains the affiliate programme. The customer can join or leave it here. */
export const AffiliateProgramPage = () => (
  <RequireSignIn title="Programa de Afiliados" subject="o programa de afiliados" needsRelatedData>
    {user => <Programme user={user} />}
  </RequireSignIn>
)

/**
 * Rendered only from the callback of `RequireSignIn`, so `user` is present here and its `idClient`
 * can go straight to the controller.
 */
function Programme({ user }: { user: UserModel }) {
  const controller = useController(() => new AffiliateProgramController(user.idClient))
  // `joinOrLeaveProgram` is called without `controller.` in front, so it must not rely on the
  // caller for its `this`.
  const { isChanging, joinOrLeaveProgram } = controller
  // Both parts must hold. If `bitPainelAfiliados` is off, even a user with `isAffiliate` gets the
  // join button, and neither the panel link nor the terms panel. `TermAffiliatesPage` tests the
  // same two values to choose between its badge and its accept button, so change both places
  // together.
  const isAffiliate = user.isAffiliate && Data.genericConfig.bitPainelAfiliados

  const join = () => joinOrLeaveProgram(true)
  const leave = () => joinOrLeaveProgram(false)

  // `push` gives back the value with which the terms page closes: `true` after accepting, nothing
  // after cancelling. Without `true` the function ends here and the controller isn't called, so
  // the customer can't join from this page without accepting the terms.
  async function acceptTermsAndJoin() {
    const areTermsAccepted = await push('TermAffiliatesPage')
    if (areTermsAccepted) await join()
  }

  // Leaving follows the same pattern as joining, but with a dialog in place of a page.
  async function confirmAndLeaveProgram() {
    const isSure = await openDialog('AppAlertDialog', {
      title: 'Você deseja mesmo encerrar o programa de afiliados ?',
      confirmLabel: 'Encerrar',
    })
    // Any falsy answer leaves the membership as it is.
    if (isSure) await leave()
  }

  // `AsyncContent` surrounds only the join and leave buttons, so the banner, the description and
  // the panel link don't wait for the controller to load. The terms button near the end ignores
  // the result of `push`: it is shown only to affiliates, for whom the terms page has a badge and
  // no accept button, so there is no answer to handle.
  return (
    <main className="cards">
      <header className={styles.banner} style={{ backgroundImage: bannerImage }}>
        <b>Experimente o nosso</b>
        <b>programa de Afiliados</b>
      </header>
      <Panel>
        {isAffiliate && (
          <ButtonBackgroundColorWidget onClick={() => launchUrl(`${Environment.storeWebAddress}/afiliado`)}>
            Acessar meu painel
          </ButtonBackgroundColorWidget>
        )}
        <b>Aqui você tem acesso à melhor ferramenta para impulsionar suas vendas online.</b>
        <Description />
        <AsyncContent loader={controller} skeleton={<Skeleton height={48} />}>
          {() =>
            isAffiliate ? (
              <>
                <AcceptedBadge>Já sou afiliado</AcceptedBadge>
                <ButtonOutilneWidget onClick={() => void confirmAndLeaveProgram()}>Parar afiliação</ButtonOutilneWidget>
              </>
            ) : (
              <ButtonBackgroundColorWidget onClick={() => void acceptTermsAndJoin()}>
                Quero ser afiliado
              </ButtonBackgroundColorWidget>
            )
          }
        </AsyncContent>
      </Panel>
      {isAffiliate && (
        <Panel isPadded={false}>
          <button type="button" className={styles.terms} onClick={() => void push('TermAffiliatesPage')}>
            <ScrollText size={32} aria-hidden />
            <span>
              Leia nossos <b className={styles.mark}>Termos de Uso</b>
              <small>Aceite os termos de uso para acessar o Painel Afiliados</small>
            </span>
            <AcceptedBadge>Aceito</AcceptedBadge>
          </button>
        </Panel>
      )}
      {isChanging && <LoadWidget isVeil message="Aguarde..." />}
    </main>
  )
}

/**
 * Fixed text without props or state. The explicit space before the last bold words of the first
 * paragraph is needed, because JSX drops the whitespace around a line break and would join the two
 * words.
 */
const Description = () => (
  <>
    <h2 className={styles.mark}>O que é?</h2>
    <p>
      Um programa KVO que possibilita os nossos afiliados o compartilhamento de links dos nossos produtos para outros clientes
      realizarem suas compras, e após a conclusão da compra o Afiliado é recompensado através de Kudora, podendo o afiliado
      utilizar seus pontos em compras ou <b>converter seus pontos em dinheiro </b>e realizar saques através do{' '}
      <b className={styles.mark}>Painel de Afiliados.</b>
    </p>
    <h2 className={styles.mark}>O que preciso fazer para ser um afiliado KVO?</h2>
    <p>
      Basta habilitar a função <b className={styles.mark}>“Quero ser Afiliado” </b>para compartilhar produtos.
    </p>
    <p>
      Após habilitar a função, você pode escolher um ou mais produtos para compartilhar com seus contatos. Ao selecionar um
      produto, clique na opção “Compartilhar” e o link ficará disponível para ser compartilhado nas redes sociais. Quando alguém
      efetuar uma compra utilizando seu link você já estará apto a ganhar Kudora.
    </p>
    <p>
      E tem mais, a comissão será paga em cima da compra total do cliente, ou seja, se o cliente colocar no carrinho outros
      produtos além dos que você compartilhou você também receberá sua comissão por esses produtos adicionais!!
    </p>
    <p>
      Os Kudora serão creditados em sua conta de Afiliado em até 15 dias da data da entrega do pedido ao comprador e você poderá
      acompanhar sua performance de vendas além de solicitar seu resgate de pontos em dinheiro através do nosso painel de
      afiliados.
    </p>
    <p>
      A Torvale reserva-se ao direito de suspender, excluir ou modificar o Programa de Afiliados a seu exclusivo critério e sem
      aviso prévio.
    </p>
  </>
)
