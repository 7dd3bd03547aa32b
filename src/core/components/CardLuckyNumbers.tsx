import { Clover } from 'lucide-react'
import styles from './CardLuckyNumbers.module.css'

/** Shows how many lucky numbers of the prize draw a purchase has earned. Shows nothing if there are none. */
export function CardLuckyNumbers({ count }: { count: number }) {
  if (!(count >= 1)) return null
  return (
    <section className={styles.card}>
      <h2 className={styles.heading}>
        <Clover size={22} aria-hidden />
        Promoção Números da Sorte
      </h2>
      <p className={styles.congratulation}>Parabéns!</p>
      <p>
        Sua compra gerou{' '}
        <b>
          {count} {count < 2 ? 'Número' : 'Números'}
        </b>{' '}
        da Sorte!
      </p>
      <p className={styles.notice}>
        Para validar seus números, pague o pedido e aceite os termos da promoção na área de promoções do aplicativo.
      </p>
    </section>
  )
}
