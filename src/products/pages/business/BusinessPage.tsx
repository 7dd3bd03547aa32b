/*
 * Presents the kinds of business that the customer can choose from, between a fixed introduction
 * and a panel with further contacts. A loader fetches the groups, and `AsyncContent` shows a
 * placeholder until they arrive, while the introduction and the contacts are there from the start.
 * A tap on a group opens its detail page with nothing but the id, and that page loads the rest
 * itself. The contacts panel leads to pages of the store's website, to a phone call or to the
 * specialist form.
 */
import { Phone, Store } from 'lucide-react'
import { useController } from '#/core/ChangeNotifier'
import { AppBarKVO } from '#/core/components/AppBarKVO'
import { AsyncContent } from '#/core/components/AsyncContent'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { ListRow } from '#/core/components/ListRow'
import { Panel } from '#/core/components/Panel'
import { Skeleton } from '#/core/components/Skeleton'
import { Loader } from '#/core/Loader'
import { Environment } from '#/core/settings'
import { storeContacts } from '#/core/storeContacts'
import { launchUrl } from '#/platform/launchUrl'
import { BusinessHeader } from '#/products/components/business/BusinessHeader'
import type { BusinessGroup } from '#/products/models/business/BusinessGroup'
import { getGroupList } from '#/products/repository/businessKits'
import { Menu } from '#/routes/Menu'
import { push } from '#/routes/stack'
import styles from './BusinessPage.module.css'

/** Lists the kinds of business for which the store has kits, which are ready-made shopping lists. */
export function BusinessPage() {
  // The loader gets the function itself, not its result, and so decides when to call it. Inside
  // `AsyncContent` the same name stands for the loaded array, where an empty one gives a message
  // instead of an empty panel.
  const groups = useController(() => new Loader(getGroupList))
  return (
    <>
      <AppBarKVO />
      <main>
        <BusinessHeader />
        <div className={`cards ${styles.parts}`}>
          <Introduction />
          <AsyncContent loader={groups} skeleton={<Skeleton height={302} />}>
            {groups =>
              groups.length ? (
                <Panel title="Sugerimos algumas listas de compras completas para montar o seu negócio!" isPadded={false}>
                  {groups.map(group => (
                    <BusinessItemBuyList key={group.id} group={group} />
                  ))}
                </Panel>
              ) : (
                <Panel title="Nenhuma lista foi encontrada.">{null}</Panel>
              )
            }
          </AsyncContent>
          <NextSteps />
        </div>
      </main>
      <Menu />
    </>
  )
}

/**
 * Fixed text that needs no data, so it's rendered outside `AsyncContent` and stays visible if the
 * groups fail to load.
 */
const Introduction = () => (
  <Panel>
    <h2 className={styles.promise}>Montar o seu próprio negócio ficou mais fácil!</h2>
    <p>
      <b>Quando o ano começa, é tempo de colocar as metas em prática!</b>
    </p>
    <p>
      Quer montar o seu próprio negócio mas não sabe por onde começar ? Ou até começa bem, mas acaba se perdendo no meio do
      caminho ? A Torvale te dá algumas dicas e sugestões de atividades para ajudar neste início!
    </p>
  </Panel>
)

/**
 * A group without an icon gets the general shop symbol, so that the rows keep the same layout. The
 * images have an empty `alt` because the title beside them already names the group.
 */
const BusinessItemBuyList = ({ group: { id, icon, name, description } }: { group: BusinessGroup }) => (
  <ListRow
    icon={<span className={styles.icon}>{icon ? <img src={icon} alt="" /> : <Store size={24} aria-hidden />}</span>}
    title={name}
    text={description}
    onClick={() => push('BusinessDetailPage', { group: id })}
  />
)

/**
 * Joins the two parts as they are, with no separator: if the base address has no slash at its end,
 * `page` must start with one.
 */
const openSite = (page: string) => launchUrl(Environment.storeWebAddress + page)

/**
 * The link for the phone call keeps only the digits of the number, while the text shows it as
 * written: `0800 12-34` would be dialled as `08001234`. The last button opens the specialist form
 * without a kit, as there's none to finance on this page.
 */
const NextSteps = () => (
  <Panel title="Planeje o crescimento de seu próprio negócio!">
    <ButtonOutilneWidget onClick={() => openSite(storeContacts.financingPage)}>FINANCIE SEU NEGÓCIO</ButtonOutilneWidget>
    <ButtonOutilneWidget onClick={() => openSite(storeContacts.consortiumPage)}>CONSÓRCIO NACIONAL</ButtonOutilneWidget>
    <p className={styles.phone}>
      <Phone size={24} aria-hidden />
      <b>LIGUE AGORA!</b>
      <a href={`tel:${storeContacts.sales.replace(/\D/g, '')}`}>{storeContacts.sales}</a>
    </p>
    <ButtonBackgroundColorWidget onClick={() => push('BuildBusinessTalkToSpecialistScreen')}>
      FALE COM O ESPECIALISTA
    </ButtonBackgroundColorWidget>
  </Panel>
)
