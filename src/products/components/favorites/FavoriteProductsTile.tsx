/*
 * Draws one product of a favourite list and lets the customer act on it in two ways. Normally a
 * tap on the name opens the product page, and a menu offers to copy, move or remove the product.
 * While products are being selected, the same tap goes to the controller as a toggle, and a
 * checkbox takes the place of the menu. The tile keeps no state: the flags come in as props, and
 * changes go out through the controller.
 */
import { EllipsisVertical } from 'lucide-react'
import { memo } from 'react'
import { IconButton } from '#/core/components/IconButton'
import { Points } from '#/core/components/Points'
import { ProductImage } from '#/core/components/ProductImage'
import { formatMoney } from '#/core/utils/money'
import type { ListProductsController } from '#/products/controllers/favorites/ListProductsController'
import { openDialog } from '#/routes/dialogs'
import { push } from '#/routes/stack'
import type { FavoriteProductModel } from '#/user/models/FavoriteProductModel'
import styles from './FavoriteProductsTile.module.css'

type Props = {
  product: FavoriteProductModel
  controller: ListProductsController
  /** Only the owner of the list can move or remove products. */
  isOwner: boolean
  isSelecting: boolean
  /**
   * False during a selection disables the name button and hides the checkbox. Outside a selection
   * it has no effect.
   */
  canSelect: boolean
  isSelected: boolean
}

/**
 * The menu returns the chosen text, which is compared with these values, so they must differ from
 * each other.
 */
const labels = { copy: 'Duplicar produto', move: 'Mover produto', remove: 'Remover' }

/**
 * `memo` compares the props by identity. A change inside `controller` or `product` alone doesn't
 * redraw the tile, so the selection has to arrive as separate flags.
 */
export const FavoriteProductsTile = memo((props: Props) => {
  const { product, controller, isOwner, isSelecting, canSelect, isSelected } = props
  // Called below without its controller, so it must work without `this`.
  const { checkProducts: toggleSelection } = controller
  const { title, voltage, cashPrice, installments, installmentValue, points, stock, outOfLine } = product
  // The stock may be a fraction. Below 1, the product can't be bought, but it counts as sold out only at 0.
  const isInStock = stock >= 1
  // With a stock of 0.5 both flags are false: the tile shows neither the points nor the sold-out
  // text.
  const isSoldOut = stock <= 0

  function openOrSelectProduct() {
    if (isSelecting) toggleSelection(product)
    else void push('ProductDetailPage', { productId: product.productId })
  }

  async function showMenuAndRunChoice() {
    const options = isOwner ? [labels.copy, labels.move, labels.remove] : [labels.copy]
    const chosenLabel = await openDialog('OptionsSheet', { title, options })
    // The labels differ, so at most one action runs. A result that matches none of them changes
    // nothing.
    if (chosenLabel === labels.copy) await controller.copyProductList(product)
    if (chosenLabel === labels.move) await controller.moveProductList(product)
    if (chosenLabel === labels.remove) await controller.deleteProductFavorite(product)
  }

  return (
    <article className={styles.tile}>
      <ProductImage src={product.image} alt="" className={styles.picture} />
      <div className={styles.text}>
        <h3>
          <button
            type="button"
            className={styles.name}
            aria-pressed={isSelecting ? isSelected : undefined}
            disabled={isSelecting && !canSelect}
            onClick={openOrSelectProduct}
          >
            <span>{title}</span>
          </button>
        </h3>
        {voltage && (
          <p>
            Tensão: <b>{voltage}</b>
          </p>
        )}
        <p className={styles.price}>{formatMoney(cashPrice)}</p>
        {installments > 0 && (
          <p>
            {installments} x {formatMoney(installmentValue)} no cartão
          </p>
        )}
        {isInStock && <Points kind="favorite" points={points} />}
      </div>
      {isSelecting ? (
        canSelect && <input type="checkbox" className={styles.check} checked={isSelected} tabIndex={-1} aria-hidden readOnly />
      ) : (
        <IconButton label={`Opções de ${title}`} className={styles.menu} onClick={() => void showMenuAndRunChoice()}>
          <EllipsisVertical size={20} />
        </IconButton>
      )}
      {isSoldOut && <p className={styles.soldOut}>{outOfLine ? 'Ops! Produto fora de linha' : 'Ops! Já vendemos o estoque'}</p>}
    </article>
  )
})
