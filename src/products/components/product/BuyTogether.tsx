/*
 * Shows a set of products as pictures, as a list with checkboxes and as one total price. All of
 * them read the controller, which holds the ticks: a change goes through `changeBuyTogether`, and
 * the button hands the controller to `addToCartBuyTogether`. No part keeps its own copy of the
 * selection, so pictures, list and total can't drift apart.
 */
import { ChevronRight, Plus } from 'lucide-react'
import { Fragment } from 'react'
import { Amount } from '#/core/components/Amount'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { IconButton } from '#/core/components/IconButton'
import { ProductImage } from '#/core/components/ProductImage'
import { formatMoney } from '#/core/utils/money'
import { openProduct } from '#/products/controllers/openProduct'
import { addToCartBuyTogether, changeBuyTogether } from '#/products/controllers/product/buyTogether'
import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'
import { Block } from './Block'
import styles from './BuyTogether.module.css'

type Props = { controller: ProductDetailController }

/** Offers the product together with one or two others, which the customer can untick. */
export function BuyTogether({ controller }: Props) {
  // The wording follows the count: 1 gives "o 1 item", 2 gives "os 2 itens". Both values come
  // ready from the controller and are not added up here.
  const { buyTogetherCount, buyTogetherTotal } = controller
  return (
    <Block heading="Compre junto">
      <Pictures controller={controller} />
      <Items controller={controller} />
      <div className={styles.sum}>
        <p>
          Compre {buyTogetherCount < 2 ? 'o' : 'os'}{' '}
          <b>
            {buyTogetherCount} {buyTogetherCount < 2 ? 'item' : 'itens'}
          </b>{' '}
          por
          <br />
          <span className={styles.total}>
            <Amount value={buyTogetherTotal} />
          </span>
        </p>
        <ButtonOutilneWidget
          width="auto"
          isBusy={controller.isAddingBuyTogether}
          onClick={() => addToCartBuyTogether(controller)}
        >
          Comprar junto
        </ButtonOutilneWidget>
      </div>
    </Block>
  )
}

/**
 * Draws only the ticked items, so unticking one in the list removes its picture. The plus sign
 * goes before each picture except the first: three items get two signs. The page's own product is
 * a plain picture, since its page is already open, while the others are buttons that open theirs.
 */
function Pictures({ controller: { checkedItems, productId } }: Props) {
  return (
    <div className={styles.pictures}>
      {checkedItems.map((item, position) => (
        <Fragment key={item.productId}>
          {position > 0 && <Plus size={22} aria-hidden />}
          {item.productId === productId ? (
            <span>
              <ProductImage src={item.images[0]} alt="" />
            </span>
          ) : (
            <button type="button" aria-label={`Ver ${item.title}`} onClick={() => openProduct(item.productId)}>
              <ProductImage src={item.images[0]} alt="" />
            </button>
          )}
        </Fragment>
      ))}
    </div>
  )
}

/**
 * Goes through all items of the offer, not just the ticked ones, because an unticked item must
 * stay in the list to be ticked again.
 */
function Items({ controller }: Props) {
  const { buyTogetherItems, productId } = controller
  return (
    <ul className={styles.items}>
      {buyTogetherItems.map(item => {
        // The page's own product can't be unticked, so its checkbox is disabled and the customer
        // can only drop the others. It also gets no arrow, because that would open the page the
        // customer is already on.
        const isOtherProduct = item.productId !== productId
        return (
          <li key={item.productId}>
            <label>
              <input
                type="checkbox"
                checked={item.isCheckedBuyTogether}
                disabled={!isOtherProduct}
                onChange={event => changeBuyTogether(controller, item.productId, event.target.checked)}
              />
              <span>
                {item.title} por <b>{formatMoney(item.value)}</b>
              </span>
            </label>
            {isOtherProduct && (
              <IconButton label={`Ver ${item.title}`} onClick={() => openProduct(item.productId)}>
                <ChevronRight size={20} />
              </IconButton>
            )}
          </li>
        )
      })}
    </ul>
  )
}
