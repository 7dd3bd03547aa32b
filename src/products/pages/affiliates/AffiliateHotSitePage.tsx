/*
 * Shows the advertising page of the affiliate program, from the hero and the store's chosen video
 * or picture down to a button that depends on the customer. Most of the text is fixed. Three
 * things come from outside: the media address from `Data.appConfig`, the image host and store
 * address from `Environment`, and the user from `useUser`. The explanation and terms come from
 * `affiliateTexts`, which `ModalAffiliateProgramPage` uses too, so a change there shows on both
 * pages.
 */
import { ChartNoAxesCombined, CircleDollarSign, Link2, Megaphone, ShoppingCart } from 'lucide-react'
import { Data } from '#/appConfig/Data'
import { useUser } from '#/appConfig/useScope'
import { AppBarKVO } from '#/core/components/AppBarKVO'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { KudoraMark } from '#/core/components/icons/KudoraMark'
import { Panel } from '#/core/components/Panel'
import { findYoutubeId, VideoPlayer } from '#/core/components/VideoPlayer'
import { Environment } from '#/core/settings'
import { launchUrl } from '#/platform/launchUrl'
import { HowItWorks, programTermsText } from '#/products/components/affiliates/affiliateTexts'
import { Menu } from '#/routes/Menu'
import { push } from '#/routes/stack'
import styles from './AffiliateHotSitePage.module.css'

/**
 * Built once when the module loads, as nothing in it depends on the user or the configuration. The
 * list on the page uses `text` as the key of each entry, so two benefits must not have the same
 * text.
 */
const benefits = [
  {
    icon: <KudoraMark size={32} />,
    text: 'Você recebe uma pontuação de Kudora por toda venda finalizada com sucesso que teve como origem uma indicação sua.',
  },
  {
    icon: <Link2 size={32} />,
    text: 'O afiliado ganha Kudora em cima de todos os produtos que o cliente comprar com o link do afiliado, não apenas o que o afiliado indicou',
  },
  {
    icon: <CircleDollarSign size={32} />,
    text: 'O Afiliado pode converter os pontos em dinheiro e sacar valores, sem limite de saque... quanto mais vender, maior o volume de dinheiro que ele pode converter.',
  },
  {
    icon: <ChartNoAxesCombined size={32} />,
    text: 'O Afiliado consegue acompanhar toda a sua performance de vendas através de um painel de Afiliado Exclusivo para o programa.',
  },
]

/**
 * The last button has two forms. An affiliate leaves for the panel at `/afiliado` on the store's
 * website through `launchUrl`, while everybody else stays in the app and goes to
 * `AffiliateProgramPage` through `push`.
 */
export function AffiliateHotSitePage() {
  // `user` may be missing, so the page reads it with `?.`. A visitor without a user is then
  // treated like a customer who hasn't joined, and sees "Quero ser afiliado".
  const { user } = useUser()

  return (
    <>
      <AppBarKVO />
      <main className="cards">
        <header className={styles.hero}>
          <Megaphone size={120} aria-hidden />
          <h1>
            Experimente o nosso programa de <b>Afiliados</b>
          </h1>
          <p>
            Novidade! Agora você pode ganhar <b>até 2x mais</b> com suas vendas em parceria com a Torvale!
          </p>
        </header>
        <VideoOrPicture address={Data.appConfig.affiliateMediaLink} />
        <Panel title="PORQUE SER UM AFILIADO">
          <p>
            Indicar os produtos da <b>Torvale</b> já é comum entre os nossos clientes. O programa fortalece essa parceria: o
            afiliado compartilha links de produtos e, depois de cada compra concluída, é recompensado com pontos Kudora, que podem
            ser usados em compras ou convertidos em dinheiro e sacados pelo Painel de Afiliados.
          </p>
          <p>
            O objetivo é recompensar quem nos indica: você pode <b>converter seus pontos em dinheiro</b> e realizar saques através
            do Painel de Afiliados.
          </p>
        </Panel>
        <h2 className={styles.heading}>
          UMA EXCELENTE <b>FONTE DE RENDA EXTRA</b>
        </h2>
        <ul className={styles.benefits}>
          {benefits.map(({ icon, text }) => (
            <li key={text}>
              <span>{icon}</span>
              {text}
            </li>
          ))}
        </ul>
        <h2 className={styles.heading}>
          É muito fácil ser um <b>Afiliado Torvale</b>
        </h2>
        <Panel title="O QUE PRECISO FAZER PARA SER UM AFILIADO KVO?">
          <ol className={styles.steps}>
            <li>
              <Link2 size={28} aria-hidden /> Compartilhe
            </li>
            <li>
              <ShoppingCart size={28} aria-hidden /> O cliente compra
            </li>
            <li>
              <KudoraMark size={28} /> Você ganha
            </li>
          </ol>
          <p>
            Basta habilitar a função <b>Quero ser Afiliado</b> para compartilhar produtos.
          </p>
          <HowItWorks />
          <p>{programTermsText}</p>
        </Panel>
        <img
          className={styles.picture}
          alt=""
          loading="lazy"
          src={`${Environment.imageHost}/afiliados/carinha-afiliados-mobile.png`}
        />
        {user?.isAffiliate ? (
          <ButtonBackgroundColorWidget height={50} onClick={() => launchUrl(`${Environment.storeWebAddress}/afiliado`)}>
            Acesse o painel
          </ButtonBackgroundColorWidget>
        ) : (
          <ButtonBackgroundColorWidget height={50} onClick={() => push('AffiliateProgramPage')}>
            Quero ser afiliado
          </ButtonBackgroundColorWidget>
        )}
      </main>
      <Menu />
    </>
  )
}

/** The video or picture that the store has chosen for this page. */
function VideoOrPicture({ address }: { address: string }) {
  // The store sets a single address for both kinds of media, so the address itself must tell which
  // one it is. The test for a YouTube id has to come first, because the next line takes whatever
  // is left for a picture.
  if (findYoutubeId(address)) return <VideoPlayer address={address} title="Programa de Afiliados" isLooped />
  // An empty address is returned as it is and draws nothing, which avoids a broken picture when
  // the store has set no media.
  return address && <img className={styles.picture} alt="" src={address} />
}
