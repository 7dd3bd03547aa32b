import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { StoreMark } from '#/core/components/icons/StoreMark'
import { back } from '#/routes/stack'
import styles from './ProductNotFound.module.css'

export const ProductNotFound = () => (
  <div className={styles.view}>
    <StoreMark size={88} />
    <p>O produto não foi encontrado! :(</p>
    <ButtonBackgroundColorWidget width={220} onClick={back}>
      Voltar
    </ButtonBackgroundColorWidget>
  </div>
)
