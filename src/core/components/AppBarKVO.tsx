import { Search } from 'lucide-react'
import { push } from '#/routes/stack'
import styles from './AppBarKVO.module.css'
import { StoreMark } from './icons/StoreMark'

/** The top bar of the main pages: the shop's logo and a button that opens the search. */
export function AppBarKVO() {
  return (
    <header className={styles.bar}>
      <StoreMark size={36} />
      <button type="button" onClick={() => push('SearchPage')}>
        <Search size={20} aria-hidden />
        Buscar...
      </button>
    </header>
  )
}
