/*
 * Renders a heading over a background picture, whose address `kitPictureUrl` builds from a file
 * name.
 */
import { kitPictureUrl } from '#/products/models/business/BusinessGroup'
import styles from './BusinessHeader.module.css'

export const BusinessHeader = () => (
  <p className={styles.header} style={{ backgroundImage: `url("${kitPictureUrl('BG_FUNDO.jpg')}")` }}>
    Monte seu <b>negócio</b>
  </p>
)
