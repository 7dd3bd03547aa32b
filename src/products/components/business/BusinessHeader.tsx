import { kitPictureUrl } from '#/products/models/business/BusinessGroup'
import styles from './BusinessHeader.module.css'

/** The feature's own picture and name. */
export const BusinessHeader = () => (
  <p className={styles.header} style={{ backgroundImage: `url("${kitPictureUrl('BG_FUNDO.jpg')}")` }}>
    Monte seu <b>negócio</b>
  </p>
)
