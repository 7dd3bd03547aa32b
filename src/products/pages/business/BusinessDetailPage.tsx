/*
 * Shows one group of business kits: its description, a choice of other groups, the carousel of
 * kits, the products of the selected kit and the buttons to buy, finance or share them. One
 * controller, created in `Detail`, loads the group with its kits and is handed down to the parts,
 * which read the selection, products and price from it. Choosing a kit updates the controller and
 * the page parameters together; choosing another group changes only the parameters, and the new
 * key then rebuilds the whole page.
 */
import { Phone, Share2 } from 'lucide-react'
import { useState } from 'react'
import { useController } from '#/core/ChangeNotifier'
import { AsyncContent } from '#/core/components/AsyncContent'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { Carousel } from '#/core/components/Carousel'
import { DropdownButtonFormField } from '#/core/components/DropdownButtonFormField'
import { ExpansionPanelList } from '#/core/components/ExpansionPanelList'
import { ListRow } from '#/core/components/ListRow'
import { LoadWidget } from '#/core/components/LoadWidget'
import { Panel } from '#/core/components/Panel'
import { Skeleton } from '#/core/components/Skeleton'
import { TopBar } from '#/core/components/TopBar'
import { Loader } from '#/core/Loader'
import { BusinessHeader } from '#/products/components/business/BusinessHeader'
import { BusinessListProducts } from '#/products/components/business/BusinessListProducts'
import { BusinessPageController } from '#/products/controllers/business/BusinessPageController'
import type { BusinessGroup } from '#/products/models/business/BusinessGroup'
import type { BusinessKit } from '#/products/models/business/BusinessKit'
import { getGroupList } from '#/products/repository/businessKits'
import { Menu } from '#/routes/Menu'
import { push, replaceTopPageParams } from '#/routes/stack'
import styles from './BusinessDetailPage.module.css'

type Props = { controller: BusinessPageController }

/**
 * A kind of business that the customer may start, such as a carpentry, and the store's kits of products for it. The URL
 * contains the selected kit, so that a reload shows it again.
 */
export const BusinessDetailPage = ({ group, kit }: { group: number; kit?: number }) => <Detail key={group} id={group} kit={kit} />

/**
 * The parent uses the group as the React key, so another group mounts this component afresh with a
 * new controller. A new `kit` alone doesn't: the mounted controller goes on and has to be told
 * about the selection directly.
 */
function Detail({ id, kit }: { id: number; kit?: number }) {
  const controller = useController(() => new BusinessPageController(id, kit))
  // `value` is undefined until the group has loaded, and the top bar has no title until then.
  const { value, isAddingToCart } = controller
  return (
    <>
      <TopBar title={value?.group.name} />
      <main>
        <BusinessHeader />
        <div className="cards">
          <AsyncContent loader={controller} failureText="Falha ao buscar informação." skeleton={<Skeleton height={480} />}>
            {({ group, kits }) => (
              <>
                <BusinessInfoGroup group={group} />
                <BusinessListGroup controller={controller} group={group} kits={kits} />
                {kits.length > 0 && <BusinessListProducts controller={controller} />}
                {controller.totalProducts > 0 && <BusinessButtons controller={controller} />}
                {kits.length > 0 && (
                  <Panel isPadded={false}>
                    <ListRow
                      icon={<Share2 size={22} aria-hidden />}
                      title="Clique aqui e compartilhe a sua lista"
                      onClick={controller.shareKit}
                    />
                  </Panel>
                )}
              </>
            )}
          </AsyncContent>
        </div>
        {isAddingToCart && <LoadWidget isVeil message="Adicionando no carrinho..." />}
      </main>
      <Menu />
    </>
  )
}

/**
 * The group that is shown comes from the page's controller, but the dropdown needs all groups, so
 * this part runs a second loader of its own.
 */
function BusinessInfoGroup({ group: { id, longDescription, picture } }: { group: BusinessGroup }) {
  // Until the list arrives the dropdown has no items. Neither loading nor a failure of this
  // request is shown, and the rest of the page doesn't depend on it.
  const { value: groups = [] } = useController(() => new Loader(getGroupList))
  // The panel starts closed. `onExpansion` passes the state before the tap, so its negation is
  // stored: false opens the panel, true closes it.
  const [isOpen, setOpen] = useState(false)
  const about = (
    <div className={styles.about}>
      <p>{longDescription}</p>
      {picture && <img src={picture} alt="" />}
    </div>
  )
  // Picking the current group again does nothing. Picking group 5 while group 3 is shown passes `{
  // group: 5 }` without a kit, because the selected kit belongs to the kits of group 3.
  return (
    <>
      <Panel isPadded={false}>
        <ExpansionPanelList
          panels={[{ header: 'CONHEÇA O QUE HÁ DE MELHOR', body: about, isOpen }]}
          onExpansion={(_, wasOpen) => setOpen(!wasOpen)}
        />
      </Panel>
      <DropdownButtonFormField
        label="Escolha seu novo negócio"
        items={groups.map(group => ({ value: group.id, label: group.name }))}
        onChange={group => group !== id && replaceTopPageParams('BusinessDetailPage', { group })}
      />
    </>
  )
}

function BusinessListGroup({ controller, group, kits }: Props & { group: BusinessGroup; kits: BusinessKit[] }) {
  // The parent leaves out the products and the share row in this case as well, so the message
  // stands in for all that concerns kits.
  if (!kits.length) return <Panel title="Nenhuma lista foi encontrada.">{null}</Panel>
  return (
    <section>
      <h2 className={styles.heading}>CONFIRA NOSSAS LISTAS</h2>
      <Carousel label="Listas" slideWidth={250} gap={8}>
        {kits.map(({ code, name }) => (
          <button
            key={code}
            type="button"
            className={styles.kit}
            aria-pressed={code === controller.kit}
            onClick={() => {
              // The change of parameters below keeps the same group and so the same React key.
              // Nothing is mounted again, and without this call the products and the pressed
              // button would stay with the former kit.
              controller.selectKit(code)
              // Records the selection in the address for a reload. For group 3 and kit 12 it
              // becomes `/monte-seu-negocio/grupo/3/kit/12`.
              replaceTopPageParams('BusinessDetailPage', { group: controller.id, kit: code })
            }}
          >
            {group.kitsPicture && <img src={group.kitsPicture} alt="" />}
            <span>
              <b>{group.name}</b>
              {name}
            </span>
          </button>
        ))}
      </Carousel>
    </section>
  )
}

/**
 * Drawn only while the selected products add up to more than zero. `addCart` is taken off the
 * controller and called on its own, so it must not depend on being called as a method.
 */
function BusinessButtons({ controller: { addCart, listProducts, price } }: Props) {
  // The form receives the products and the cash price as they were at the last render. Without a
  // price, `cash` is undefined and the form opens all the same. The specialist button opens the
  // same form with no kit at all.
  const openFinancingForm = () => push('BuildBusinessTalkToSpecialistScreen', { kit: { listProducts, price: price?.cash } })
  return (
    <>
      <ButtonBackgroundColorWidget tone="purchase" onClick={addCart}>
        ADICIONAR NO CARRINHO
      </ButtonBackgroundColorWidget>
      <ButtonOutilneWidget onClick={() => void openFinancingForm()}>FINANCIAR MEU NEGÓCIO</ButtonOutilneWidget>
      <ButtonOutilneWidget onClick={() => void push('BuildBusinessTalkToSpecialistScreen')}>
        <Phone size={20} aria-hidden />
        FALE COM O ESPECIALISTA
      </ButtonOutilneWidget>
    </>
  )
}
