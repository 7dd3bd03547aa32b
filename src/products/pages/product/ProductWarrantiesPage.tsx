/*
 * Describes the extended warranty and offers the factory warranty and the extended ones as
 * choices. Both kinds of option get the same controller and the same group name, so they act as
 * one set of choices. The controller comes from the caller, so a choice made here is held by the
 * object that the product's page uses as well.
 */
import { useNotifier } from '#/core/ChangeNotifier'
import { TopBar } from '#/core/components/TopBar'
import { Block } from '#/products/components/product/Block'
import { ExtendedWarranties, FactoryWarranty } from '#/products/components/product/WarrantyOptions'
import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'
import styles from './ProductWarrantiesPage.module.css'
import texts from './texts.module.css'

/** Explains the extended warranty and lets the customer choose one. The product's page offers the same warranties. */
export function ProductWarrantiesPage({ controller }: { controller: ProductDetailController }) {
  // Subscribes to a controller that this page didn't create. Without it, a choice would change the
  // controller but not render the options again.
  useNotifier(controller)
  return (
    <>
      <TopBar title="Garantia Estendida" />
      <main className={texts.page}>
        <Block className={texts.text}>
          <p>
            O <b>Seguro que Garante</b>, após o término da garantia do fabricante, o conserto ou troca de produtos caso apresentem
            defeitos.
          </p>
          <h2>Como funciona?</h2>
          <p>
            Basta adquirir a garantia na hora da compra e ela passa a valer assim que a garantia do fabricante termina, garantindo
            as mesmas coberturas e exclusões oferecidas pela garantia original do fornecedor.
          </p>
          <p>Escolha o melhor para seu produto e adquira também a Garantia Estendida!</p>
          <FactoryWarranty controller={controller} name="garantia-pagina">
            Somente Garantia de fábrica
          </FactoryWarranty>
          <span className={styles.recommended}>Recomendado</span>
          <div className={styles.options}>
            <ExtendedWarranties controller={controller} name="garantia-pagina" />
          </div>
        </Block>
      </main>
    </>
  )
}
