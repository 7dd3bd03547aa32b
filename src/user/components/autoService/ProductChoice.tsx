/*
 * Lets the customer mark products and hands the marked ones to the caller. A
 * `ProductChoiceController` holds both the loaded products and the choice; the rows, the checkbox
 * for all and the bottom bar read from it and change it, and keep no copy. A tap on a row goes
 * through `toggleProduct`, which may first ask for a quantity, and the bar then passes the chosen
 * entries to `onContinue`.
 */
import { EllipsisVertical, Square, SquareCheck } from 'lucide-react'
import { useController } from '#/core/ChangeNotifier'
import { AsyncContent } from '#/core/components/AsyncContent'
import { CheckRow } from '#/core/components/CheckRow'
import { Panel } from '#/core/components/Panel'
import { showError } from '#/core/OurSnackbar'
import { openDialog } from '#/routes/dialogs'
import type { AutoServiceController } from '#/user/controllers/autoService/AutoServiceController'
import { ProductChoiceController } from '#/user/controllers/autoService/ProductChoiceController'
import type { AutoAtendimentoProduto } from '#/user/models/autoService/AutoAtendimentoProduto'
import { AutoServiceResultsNotFound } from './AutoServiceResultsNotFound'
import { ContinueBar } from './ContinueBar'
import styles from './ProductChoice.module.css'
import { ServicePage } from './ServicePage'
import { ServiceProduct } from './ServiceProduct'

type Props = {
  title: string
  controller: AutoServiceController
  delivery?: string
  /**
   * Decides which products can be chosen; without it, every product is accepted.
   */
  isOffered?: (product: AutoAtendimentoProduto) => boolean
  /**
   * Called only with at least one product, so the caller needn't handle an empty choice.
   */
  onContinue: (chosen: AutoAtendimentoProduto[]) => unknown
}

/** Asks which products of a delivery the customer needs help with, and how many units of each. */
export function ProductChoice({ controller, ...props }: Props) {
  // `Products` runs only when `ServicePage` renders its children, so the controller for the choice
  // isn't created before that.
  return (
    <ServicePage controller={controller}>
      <Products order={controller.orderId} {...props} />
    </ServicePage>
  )
}

function Products({ title, order, delivery, isOffered = () => true, onContinue }: Omit<Props, 'controller'> & { order: string }) {
  const choice = useController(() => new ProductChoiceController(order, delivery, isOffered))
  // These products are for the bar below, which is outside `AsyncContent` and stays hidden while
  // the list is empty.
  const { products, chosen, areAllChosen, chooseAllOrNone } = choice
  // Used both as the bar's hint and as the error after a tap on the grey button, so the two always
  // agree.
  const missingText = 'Selecione algum produto'
  return (
    <>
      <main className="cards">
        <AsyncContent loader={choice} failureText="Não foi possível carregar os produtos" message="Aguardando dados...">
          {products =>
            products.length ? (
              <>
                <h2>{title}</h2>
                <Panel isPadded={false}>
                  <div className={styles.all}>
                    <CheckRow isChecked={areAllChosen} onChange={chooseAllOrNone}>
                      Selecionar todos
                    </CheckRow>
                  </div>
                  {products.map((product, index) => (
                    // biome-ignore lint/suspicious/noArrayIndexKey: a product may be listed twice, and the list never changes
                    <Product key={index} product={product} choice={choice} />
                  ))}
                </Panel>
              </>
            ) : (
              <AutoServiceResultsNotFound message="Nenhum produto foi encontrado." />
            )
          }
        </AsyncContent>
      </main>
      {!!products.length && (
        <ContinueBar
          hint={chosen.length ? `Você selecionou ${chosen.length}/${products.length} produtos` : missingText}
          canContinue={!!chosen.length}
          onContinue={() => (chosen.length ? onContinue(chosen) : showError(missingText))}
        />
      )}
    </>
  )
}

function Product({ product, choice }: { product: AutoAtendimentoProduto; choice: ProductChoiceController }) {
  // The entry in the choice, if there is one. It is displayed instead of the loaded product, and
  // its presence decides the icon and the pressed state.
  const chosen = choice.findChosen(product)
  const CheckIcon = chosen ? SquareCheck : Square

  // without a quantity, the product is removed from the choice
  const removeFromChoice = () => choice.setChosenQuantity(product)

  // A tap on a chosen product removes it without a question. To change a quantity, the customer
  // therefore taps once to remove the product and again to choose anew.
  async function toggleProduct() {
    if (chosen) return removeFromChoice()
    const hasSeveralUnits = product.quantity > 1
    // With a single unit there is nothing to ask, so the sheet is skipped.
    if (!hasSeveralUnits) return choice.setChosenQuantity(product, 1)
    // The sheet gets its options as texts: a quantity of 3 gives "1", "2" and "3". Counting starts
    // at 1, because removal is a separate tap.
    const quantities = Array.from({ length: product.quantity }, (_, index) => String(index + 1))
    const quantity = await openDialog('OptionsSheet', { title: 'Quantidade', options: quantities })
    // If the sheet closes without an answer, the product stays unchosen. Otherwise the text
    // becomes a number again, such as "2" to 2.
    if (quantity) choice.setChosenQuantity(product, Number(quantity))
  }

  return (
    <button type="button" aria-pressed={!!chosen} className={styles.product} onClick={toggleProduct}>
      <CheckIcon size={28} strokeWidth={1.5} aria-hidden />
      <ServiceProduct product={chosen ?? product} />
      <EllipsisVertical size={20} aria-hidden />
    </button>
  )
}
