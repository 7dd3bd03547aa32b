/*
 * Draws a favourite list as a card that can slide, with a name that opens the list, a menu and a
 * preview of its pictures. The controller supplies the mode, which decides the edge that stands
 * open, and the previews, which are looked up by the id of the list. The slide buttons and the
 * menu hand their work back to the same controller. Nothing here subscribes to it, so a parent has
 * to render the card again when the mode or a preview changes.
 */
import { EllipsisVertical, ShoppingCart, Trash2 } from 'lucide-react'
import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { IconButton } from '#/core/components/IconButton'
import { ProductImage } from '#/core/components/ProductImage'
import { Skeleton } from '#/core/components/Skeleton'
import { SlideAction } from '#/core/components/SlideAction'
import { SlideItem } from '#/core/components/SlideItem'
import type { FavoriteListsController } from '#/products/controllers/favorites/FavoriteListsController'
import { shareListLink } from '#/products/controllers/favorites/shareListLink'
import { openDialog } from '#/routes/dialogs'
import { Tab } from '#/routes/NavigatorStateKVO'
import { push } from '#/routes/stack'
import type { FavoritesListModel } from '#/user/models/FavoritesListModel'
import styles from './FavoriteSlidable.module.css'

/** In `cart` mode, each list shows its cart button at the left. In `remove` mode, it shows its delete button at the right. */
const edgesByMode = { cart: 'start', remove: 'end' } as const

type Props = {
  list: FavoritesListModel
  controller: FavoriteListsController
}

/**
 * A favourite list with its first products. Sliding it to one side shows a button that adds its products to the cart, and sliding
 * it to the other side shows a button that removes the list.
 */
export const FavoriteSlidable = ({ list, controller }: Props) => (
  <SlideItem
    openEdge={controller.mode && edgesByMode[controller.mode]}
    startActions={
      <SlideAction onTap={slide => controller.addCart(list).then(slide.close)}>
        <ShoppingCart size={22} aria-hidden />
        {'Adicionar lista \n no carrinho'}
      </SlideAction>
    }
    endActions={
      <SlideAction
        isDestructive
        onTap={slide => {
          // This way of removing a list differs from the menu, which calls `confirmAndDeleteList`
          // instead.
          controller.deleteListWithUndo(list)
          // Closes at once, without waiting for the deletion. The cart button instead closes the
          // slide after the promise of `addCart` is fulfilled, so it stays open if that fails.
          slide.close()
        }}
      >
        <Trash2 size={22} aria-hidden />
        {'Remover\nlista'}
      </SlideAction>
    }
  >
    <article className={styles.card} data-mode={controller.mode}>
      <header className={styles.head}>
        <h3>
          <button type="button" className={styles.name} onClick={() => void push('FavoritesProductsPage', { list })}>
            {list.nameList}
          </button>
        </h3>
        <IconButton
          label={`Opções de ${list.nameList}`}
          className={styles.above}
          onClick={() => void showMenuAndRunChoice(list, controller)}
        >
          <EllipsisVertical size={24} />
        </IconButton>
      </header>
      <Preview list={list} controller={controller} />
    </article>
  </SlideItem>
)

/**
 * These texts are both shown and compared with the result of the menu, so they must stay distinct.
 */
const labels = { share: 'Compartilhar', remove: 'Remover', rename: 'Renomear' }

/**
 * The two methods are taken off the controller and called alone, so they must work without `this`.
 */
async function showMenuAndRunChoice(list: FavoritesListModel, { confirmAndDeleteList, renameList }: FavoriteListsController) {
  // Sharing needs both the setting of the app and a public list.
  const canShare = Data.appConfig.wishList.shareWishList && list.public
  const options: string[] = []
  if (canShare) options.push(labels.share)
  // The default list gets no entry for removal. If it is also private, the menu offers nothing but
  // renaming.
  if (!list.defaultList) options.push(labels.remove)
  options.push(labels.rename)
  const chosenLabel = await openDialog('OptionsSheet', { title: list.nameList, options })
  if (chosenLabel === labels.share) await shareListLink(list.idList)
  if (chosenLabel === labels.remove) await confirmAndDeleteList(list)
  if (chosenLabel === labels.rename) await renameList(list)
}

/** The preview shows this many pictures. If the list has more products, a text such as "5 Itens" counts the others. */
const maxPictures = 3

/**
 * Chooses between three states: a placeholder while there is no preview, a hint with a button for
 * an empty list, and otherwise the pictures.
 */
function Preview({ list, controller }: Props) {
  const preview = controller.previews.get(list.idList)
  // A missing entry differs from an empty list. This test must come first, because the next one
  // reads `products`.
  if (!preview)
    return (
      <div className={styles.preview}>
        <Skeleton height="100%" />
      </div>
    )
  if (!preview.products.length)
    return (
      <div className={styles.preview}>
        <p>Não há produtos para exibir nesta lista!</p>
        <ButtonOutilneWidget height={44} className={styles.above} onClick={openHomeTab}>
          Escolher produtos
        </ButtonOutilneWidget>
      </div>
    )
  // Counts from the total, because the preview may hold just the first products. A total of 8
  // gives "5 Itens" and 4 gives "1 Item". A total of 3 gives 0 and 2 gives -1, and then no text
  // appears.
  const hiddenCount = preview.totalProducts - maxPictures
  return (
    <div className={styles.preview} data-filled>
      {preview.products.slice(0, maxPictures).map(({ codItem, image }) => (
        <ProductImage key={codItem} src={image} alt="" className={styles.picture} />
      ))}
      {hiddenCount > 0 && (
        <p className={styles.others}>
          <b>{hiddenCount}</b>
          {hiddenCount > 1 ? 'Itens' : 'Item'}
        </p>
      )}
    </div>
  )
}

/**
 * `Preview` uses this constant above its declaration. That works because it is read during
 * rendering, when the module has already been evaluated.
 */
const openHomeTab = () => void scope.navigatorState.changeTab(Tab.home, 'HomePage', {}, { force: true })
