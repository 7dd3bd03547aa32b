/*
 * Shows the seller's texts as panels that open and close independently. The seller comes in
 * complete as a parameter, so nothing is loaded here.
 */
import { useState } from 'react'
import { ExpansionPanelList } from '#/core/components/ExpansionPanelList'
import { Panel } from '#/core/components/Panel'
import { TopBar } from '#/core/components/TopBar'
import type { SellerModel } from '#/search/models/SellerModel'
import styles from './SellerDetailPage.module.css'

/** A marketplace seller's description and policies, in their own words. */
export function SellerDetailPage({ seller }: { seller: SellerModel }) {
  // Holds titles instead of positions, because positions shift when a section is left out. Without
  // a description, for example, the delivery policy moves from position 1 to 0.
  const [openTitles, setOpenTitles] = useState(['Quem somos'])
  // Sections with an empty text are dropped, so no panel opens onto nothing.
  const sections = [
    { title: 'Quem somos', text: seller.description },
    { title: 'Políticas de Entrega', text: seller.shippingPolicy },
    { title: 'Políticas de Troca e Devolução', text: seller.returnPolicy },
  ].filter(({ text }) => text)
  return (
    <>
      <TopBar title={seller.fantasyName} />
      <main className="cards">
        <Panel isPadded={false}>
          <ExpansionPanelList
            panels={sections.map(({ title, text }) => ({
              header: title,
              body: <p className={styles.text}>{text}</p>,
              isOpen: openTitles.includes(title),
            }))}
            onExpansion={(position, wasOpen) => {
              // `position` counts the panels, which are built from `sections` in the same order,
              // so the entry exists.
              const { title } = sections[position]!
              setOpenTitles(wasOpen ? openTitles.filter(openTitle => openTitle !== title) : [...openTitles, title])
            }}
          />
        </Panel>
      </main>
    </>
  )
}
