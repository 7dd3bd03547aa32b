/*
 * Draws a decorative van in front of a town, hidden from screen readers. Later shapes cover
 * earlier ones, so the wheels must stay last to lie over the body, whose lower edge at y = 122
 * runs through their centres. The style classes give the parts their look.
 */
import styles from './ExpressVan.module.css'

export const ExpressVan = () => (
  <svg className={styles.picture} viewBox="0 0 320 150" aria-hidden="true">
    <g className={styles.town}>
      <path d="M20 122V70h34v52zM62 122V50h28v72zM98 122V82h40v40zM214 122V60h30v62zM252 122V78h44v44z" />
    </g>
    <path className={styles.road} d="M8 128h304" />
    <g className={styles.wind}>
      <path d="M30 78h38M14 94h46M36 110h26" />
    </g>
    <path className={styles.body} d="M84 58a8 8 0 0 1 8-8h92v72H92a8 8 0 0 1-8-8Z" />
    <path className={styles.cab} d="M184 66h26a10 10 0 0 1 8.6 4.9L232 93l10 5a8 8 0 0 1 4.4 7.2V114a8 8 0 0 1-8 8H184Z" />
    <path className={styles.window} d="M194 75h14a4 4 0 0 1 3.5 2l8.5 16H194Z" />
    <path className={styles.bolt} d="m139 60-20 27h13l-5 18 22-28h-13l3-17Z" />
    <g className={styles.wheel}>
      <circle cx="112" cy="122" r="13" />
      <circle cx="214" cy="122" r="13" />
    </g>
  </svg>
)
