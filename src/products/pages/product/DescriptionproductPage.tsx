/*
 * Shows the full description of a product with its reference, its brand and two fixed notices. The
 * description is HTML, so it goes through SafeHtml; as a plain child, its tags would appear as
 * text. The product comes complete as a parameter, and nothing is requested here.
 */
import { SafeHtml } from '#/core/components/SafeHtml'
import { TopBar } from '#/core/components/TopBar'
import { Block } from '#/products/components/product/Block'
import type { ProductDetailModel } from '#/products/models/ProductDetailModel'
import styles from './DescriptionproductPage.module.css'
import texts from './texts.module.css'

export const DescriptionproductPage = ({ product }: { product: ProductDetailModel }) => (
  <>
    <TopBar title="Descrição do produto" />
    <main className={texts.page}>
      <Block>
        <SafeHtml html={product.description} />
        <div className={styles.facts}>
          <p>Ref.: {product.reference}</p>
          <p className={styles.brand}>
            Marca.: <b>{product.nameBrand}</b>
          </p>
          <p>*Imagens meramente ilustrativas</p>
          <p>*Todas as informações divulgadas são de responsabilidade do Fabricante/Fornecedor</p>
        </div>
      </Block>
    </main>
  </>
)
