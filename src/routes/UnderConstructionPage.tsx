import { Hammer } from 'lucide-react'
import { TopBar } from '#/core/components/TopBar'
import { Menu } from '#/routes/Menu'
import { back, stack } from './stack'
import styles from './UnderConstructionPage.module.css'

/** Stands in for every page that is still to be built, so that no button is dead. */
export function UnderConstructionPage({ title }: { title: string }) {
  const isTab = stack.entries.length === 1
  return (
    <>
      <TopBar title={title} onBack={isTab ? null : back} />
      <main className={styles.body}>
        <Hammer size={48} aria-hidden />
        <p>Em construção</p>
      </main>
      {isTab && <Menu />}
    </>
  )
}
