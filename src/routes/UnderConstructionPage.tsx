import { Hammer } from 'lucide-react'
import { TopBar } from '#/core/components/TopBar'
import styles from './UnderConstructionPage.module.css'

/** Stands in for every page that is still to be built, so that no button is dead. */
export function UnderConstructionPage({ title }: { title: string }) {
  return (
    <>
      <TopBar title={title} />
      <main className={styles.body}>
        <Hammer size={48} aria-hidden />
        <p>Em construção</p>
      </main>
    </>
  )
}
