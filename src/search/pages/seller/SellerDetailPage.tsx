import { useState } from 'react'
import { ExpansionPanelList } from '#/core/components/ExpansionPanelList'
import { Panel } from '#/core/components/Panel'
import { TopBar } from '#/core/components/TopBar'
import type { SellerModel } from '#/search/models/SellerModel'
import styles from './SellerDetailPage.module.css'

/** What a shop says of itself and of its ways. */
export function SellerDetailPage({ seller }: { seller: SellerModel }) {
  const [opened, setOpened] = useState(['Quem somos'])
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
              isOpen: opened.includes(title),
            }))}
            onExpansion={(position, wasOpen) => {
              const { title } = sections[position]!
              setOpened(wasOpen ? opened.filter(each => each !== title) : [...opened, title])
            }}
          />
        </Panel>
      </main>
    </>
  )
}
