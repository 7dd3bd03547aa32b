/*
 * Draws one cart product as a card that slides aside to uncover the button for removing it.
 * `CartItem` passes its props on to `Product`, `ItemWarranty`, `Stepper` and `Prices`, which keep
 * no quantity or price of their own. Changes go to the cart controller, and the new values come
 * back through `item`. `Product` and `Stepper` also control the slide, so their delete buttons
 * open the row instead of removing the product at once.
 */
import { ArrowRight, Info, Minus, Plus, Trash2, Truck, X } from 'lucide-react'
import { memo } from 'react'
import type { CartController } from '#/checkout/controllers/cart/CartController'
import { getAllowedQuantity } from '#/checkout/controllers/cart/CartLines'
import type { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import { IconButton } from '#/core/components/IconButton'
import { ZunoMark } from '#/core/components/icons/ZunoMark'
import { ProductImage } from '#/core/components/ProductImage'
import { QuantityField } from '#/core/components/QuantityField'
import { SlideAction } from '#/core/components/SlideAction'
import { SlideItem, useSlideControls } from '#/core/components/SlideItem'
import { formatMoney } from '#/core/utils/money'
import { push } from '#/routes/stack'
import styles from './CartItem.module.css'
import { ItemWarranty } from './ItemWarranty'

type Props = {
  item: ItensProductResumeOrderModel
  controller: CartController
  /** In how many instalments the whole cart can be paid without interest. */
  installmentCount?: number
  /**
   * Handed to `ItemWarranty` as its `installmentCount`, replacing the cart's count, which `Prices`
   * still gets.
   */
  warrantyInstallmentCount: number
}

/** A product in the cart. A swipe to the left shows the button that removes it. */
export const CartItem = memo((props: Props) => (
  <SlideItem
    endActions={
      <SlideAction isDestructive onTap={() => props.controller.removeProduct(props.item)}>
        <Trash2 size={22} aria-hidden />
        {'Excluir do \n carrinho'}
      </SlideAction>
    }
  >
    <article className={styles.card} aria-label={props.item.title}>
      <Product {...props} />
      {props.item.displaysShippingMessage && (
        <p className={styles.hint}>* alguns itens do KIT podem chegar em datas diferentes.</p>
      )}
      {props.item.guarantees.length > 0 && <ItemWarranty {...props} installmentCount={props.warrantyInstallmentCount} />}
      <div className={styles.foot}>
        <Stepper {...props} />
        <Prices {...props} />
      </div>
    </article>
  </SlideItem>
))

/**
 * The close button only calls `slide.open()`; the removal itself is left to the tap on the
 * uncovered action, which makes deleting a two-step act.
 */
function Product({ item, controller }: Props) {
  const slide = useSlideControls()
  // The highest quantity that can be bought. With 5 units in the cart and a limit of 3 the card
  // shows 'Quantidade disponível: 3'; with a limit of 0 it shows 'Produto esgotado' and the
  // picture is marked as sold out. A quantity equal to the limit gives no message.
  const limit = getAllowedQuantity(item)
  // `freeShipping` is itself the text to display, and it takes precedence: a product that has it
  // doesn't also get the express button.
  const isExpress = item.zunoDelivery && !item.freeShipping
  return (
    <div className={styles.product}>
      <button type="button" className={styles.picture} data-sold-out={limit < 1} onClick={() => controller.openProduct(item)}>
        <ProductImage src={item.image} alt={`Ver ${item.title}`} />
      </button>
      <div className={styles.words}>
        {item.hasExclusivePrice && <p className={styles.exclusive}>Preço exclusivo</p>}
        <h3 className={styles.title}>{item.title}</h3>
        <p className={styles.reference}>{item.reference}</p>
        <Seller item={item} />
        {item.freeShipping && (
          <p className={styles.free}>
            <Truck size={16} aria-hidden />
            {item.freeShipping}
          </p>
        )}
        {isExpress && (
          <button type="button" className={styles.express} onClick={() => void push('ZunoDeliveryPage')}>
            <span>
              Produto elegível para entrega <ZunoMark height={12} />
            </span>
            <span className={styles.rules}>
              <Info size={14} aria-hidden />
              Confira as regras
              <ArrowRight size={14} aria-hidden />
            </span>
          </button>
        )}
        {item.quantity > limit && (
          <p className={styles.short}>{limit < 1 ? 'Produto esgotado' : `Quantidade disponível: ${limit}`}</p>
        )}
      </div>
      {/* if there is only one unit, the button beside the quantity does the same */}
      {item.quantity > 1 && (
        <IconButton label={`Excluir ${item.title}`} className={styles.close} onClick={() => slide.open()}>
          <X size={20} />
        </IconButton>
      )}
    </div>
  )
}

/**
 * Without a marketplace, or without a name in it, the default seller name is used.
 */
function Seller({ item: { marketplace } }: Pick<Props, 'item'>) {
  const text = (
    <>
      Vendido e entregue por <b>{marketplace?.companyName ?? 'Torvale'}</b>
    </>
  )
  // Only a seller with an `urlSeller` becomes a button, because that value is the id which the
  // seller page is opened with. After this line `marketplace` is certain to exist.
  if (!marketplace?.urlSeller) return <p className={styles.seller}>{text}</p>
  return (
    <button
      type="button"
      className={`${styles.seller} ${styles.sellerLink}`}
      onClick={() => void push('SellerPage', { id: marketplace.urlSeller })}
    >
      {text}
    </button>
  )
}

/**
 * The left button has two roles. From 2 units on it lowers the quantity; below that it shows a bin
 * and opens the slide, so this button never takes the last unit away by itself. The field passes
 * on its raw text, which `setQuantity` has to interpret.
 */
function Stepper({ item, controller }: Props) {
  const slide = useSlideControls()
  const isLast = item.quantity < 2
  return (
    <div className={styles.stepper}>
      <IconButton
        label={isLast ? `Excluir ${item.title}` : 'Diminuir a quantidade'}
        onClick={() => (isLast ? slide.open() : controller.decrementProduct(item))}
      >
        {isLast ? <Trash2 size={18} /> : <Minus size={18} />}
      </IconButton>
      <QuantityField quantity={item.quantity} onSubmit={text => void controller.setQuantity(item, text)} />
      <IconButton label="Aumentar a quantidade" onClick={() => void controller.incrementProduct(item)}>
        <Plus size={18} />
      </IconButton>
    </div>
  )
}

/**
 * `value` is the cash price and `sellingPrice` the price in instalments. For 100 and 110 the card
 * shows both, joined by 'ou'.
 */
function Prices({ item: { value, sellingPrice }, installmentCount }: Props) {
  // Equal prices are merged into one only if the number of instalments is known: 100, 100 and a
  // count of 10 give 100 and 'à vista em 10x sem juros'. Without a count the second line would
  // have no number to show, so both prices are written out.
  const isSamePrice = value === sellingPrice && !!installmentCount
  return (
    <div className={styles.prices}>
      <p>
        <b>{formatMoney(value)}</b>
        {!isSamePrice && ' ou'}
      </p>
      <p>{isSamePrice ? `à vista em ${installmentCount}x sem juros` : formatMoney(sellingPrice)}</p>
    </div>
  )
}
