import { Pencil, ShoppingCart, Trash2, X } from 'lucide-react'
import { useNotifier } from '#/core/ChangeNotifier'
import { AsyncContent } from '#/core/components/AsyncContent'
import { CheckRow } from '#/core/components/CheckRow'
import { EmptyPage } from '#/core/components/EmptyPage'
import { LoadWidget } from '#/core/components/LoadWidget'
import { useItemsInBatches } from '#/core/components/useItemsInBatches'
import { LoadingMore } from '#/products/components/grid/LoadingMore'
import type { ListProductsController } from '#/products/controllers/favorites/ListProductsController'
import { goBackToOrOpenFavorites } from '#/user/controllers/favorites/openFavorites'
import { ActionsBar, type BarAction } from './ActionsBar'
import { FavoriteProductsPageSkeleton } from './FavoriteProductsPageSkeleton'
import { FavoriteProductsTile } from './FavoriteProductsTile'
import styles from './ListProducts.module.css'

type Props = {
  controller: ListProductsController
  /** Only the owner may change a list. */
  isOwner: boolean
}

/**
 * The products of a favourite list, with buttons for the whole list. Put it in a `<main className="cards">`, which sets the space
 * between the buttons, the heading and the products.
 */
export function ListProducts({ controller, isOwner }: Props) {
  const { isAddingToCart, isRemoving, page, maxPages } = useNotifier(controller)
  const hasMorePages = page < maxPages
  return (
    <AsyncContent
      loader={controller}
      failureText="Não foi possível carregar os produtos"
      skeleton={<FavoriteProductsPageSkeleton />}
    >
      {products => (
        <>
          {/* if the customer has removed all loaded products, `ProductList` loads the others */}
          {products.length || hasMorePages ? (
            <ProductList controller={controller} isOwner={isOwner} />
          ) : (
            <NoneProductsOfListFavorites />
          )}
          {isAddingToCart && <LoadWidget isVeil message="Adicionando no carrinho..." />}
          {isRemoving && <LoadWidget isVeil message="Removendo..." />}
        </>
      )}
    </AsyncContent>
  )
}

function ProductList({ controller, isOwner }: Props) {
  const { products = [], mode, selectedItems, canSelect, page, maxPages, isRemoving } = controller
  const drawnProducts = useItemsInBatches(products, 6)
  // Wait until all loaded products are rendered: until then the list is short, and its end comes into view too early. Also wait
  // for removals, because each one moves later products to earlier pages, so that a loaded page could lack some.
  const canLoadMore = drawnProducts.length === products.length && !isRemoving
  return (
    <>
      <ActionsBar isSticky={!!mode} actions={mode ? getSelectionActions(controller) : getListActions(controller, isOwner)} />
      <Header controller={controller} />
      <ul className={styles.products}>
        {drawnProducts.map(product => (
          <li key={product.codItem}>
            <FavoriteProductsTile
              product={product}
              controller={controller}
              isOwner={isOwner}
              isSelecting={!!mode}
              canSelect={canSelect(product)}
              isSelected={selectedItems.includes(product.codItem)}
            />
          </li>
        ))}
      </ul>
      {page < maxPages && (
        <LoadingMore
          key={page}
          isLoading={controller.loadingMore}
          hasFailed={controller.hasLoadMoreFailed}
          onLoadMore={canLoadMore ? controller.loadMore : undefined}
        />
      )}
    </>
  )
}

function getListActions(controller: ListProductsController, isOwner: boolean): BarAction[] {
  const { renameList, startSelection } = controller
  const cart = { icon: <ShoppingCart size={24} />, label: 'Adicionar no carrinho', onClick: () => startSelection('cart') }
  if (!isOwner) return [cart]
  return [
    { icon: <Pencil size={24} />, label: 'Renomear', onClick: renameList },
    cart,
    { icon: <Trash2 size={24} />, label: 'Remover Itens', onClick: () => startSelection('remove') },
  ]
}

function getSelectionActions(controller: ListProductsController): BarAction[] {
  const { mode, selectedItems, endSelection, removeOrAddSelected } = controller
  const isRemoving = mode === 'remove'
  const colour = isRemoving ? 'danger' : 'success'
  return [
    { icon: <X size={24} />, label: 'Cancelar', onClick: endSelection },
    {
      icon: isRemoving ? <Trash2 size={24} /> : <ShoppingCart size={24} />,
      label: isRemoving ? 'Remover selecionados' : 'Adicionar selecionados',
      // the button is grey while nothing is selected: a tap then asks the customer to select products
      colour: selectedItems.length ? colour : undefined,
      onClick: removeOrAddSelected,
    },
  ]
}

function Header({ controller }: Pick<Props, 'controller'>) {
  const { products = [], mode, selectAll: areAllSelected, selectAllProducts: setAllSelected } = controller
  const singular = mode ? 'Produto' : 'produto'
  return (
    <header className={styles.header}>
      <h2>
        Itens na lista
        {products.length > 0 && (
          <small>
            {products.length} {products.length > 1 ? 'Produtos' : singular}
          </small>
        )}
      </h2>
      {mode ? (
        <CheckRow isChecked={areAllSelected} onChange={setAllSelected}>
          Selecionar todos
        </CheckRow>
      ) : (
        <AllLists />
      )}
    </header>
  )
}

const AllLists = () => (
  <button type="button" className={styles.all} onClick={goBackToOrOpenFavorites}>
    Ver todas as listas
  </button>
)

const NoneProductsOfListFavorites = () => (
  <>
    <header className={styles.header}>
      <h2>Itens na lista</h2>
      <AllLists />
    </header>
    <EmptyPage
      icon={<ShoppingCart size={64} />}
      title="Ops, que pena!"
      text="Você ainda não possui nenhum produto na lista de desejo!"
    />
  </>
)
