import { HandCoins, Share2 } from 'lucide-react'
import { useUser } from '#/appConfig/useScope'
import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'
import { shareProduct } from '#/products/controllers/product/shareProduct'
import { push } from '#/routes/stack'
import { LinkRow } from '../Block'
import card from '../DescriptionProductDetail.module.css'
import styles from './AffiliateSharing.module.css'

/** Lets affiliates share the product with their link. Shows other customers how to become an affiliate. */
export function AffiliateSharing({ controller }: { controller: ProductDetailController }) {
  // `useUser` draws this again when the customer becomes known, which may be after the product is shown
  const { user } = useUser()
  const openProgram = () => void push('ModalAffiliateProgramPage')
  return (
    <div className={card.description}>
      {user?.isAffiliate ? (
        <>
          <LinkRow icon={<Share2 size={22} aria-hidden />} onClick={() => shareProduct(controller)}>
            Afiliado, compartilhe e ganhe!
          </LinkRow>
          <button type="button" className={styles.rules} onClick={openProgram}>
            Clique aqui para ver as regras
          </button>
        </>
      ) : (
        <LinkRow icon={<HandCoins size={22} aria-hidden />} onClick={openProgram}>
          Programa de Afiliados
        </LinkRow>
      )}
    </div>
  )
}
