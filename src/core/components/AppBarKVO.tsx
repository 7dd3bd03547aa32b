import { Search } from 'lucide-react'
import { push } from '#/routes/stack'
import styles from './AppBarKVO.module.css'

/** The search bar over the shop's main pages. */
export function AppBarKVO() {
  return (
    <header className={styles.bar}>
      <button type="button" onClick={() => push('SearchPage')}>
        <Search size={20} aria-hidden />
        Buscar...
      </button>
    </header>
  )
}
