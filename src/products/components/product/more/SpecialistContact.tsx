/*
 * Offers contact with a specialist by video, and by WhatsApp if the store's settings contain a
 * link for it.
 */
import { MessageCircleMore, Video } from 'lucide-react'
import { Data } from '#/appConfig/Data'
import { launchUrl } from '#/platform/launchUrl'
import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'
import { push } from '#/routes/stack'
import { Block, LinkRow } from '../Block'

/**
 * Takes `productId` from the controller instead of from `product`, so the block needs no check for
 * a product that isn't loaded yet.
 */
export function SpecialistContact({ controller: { productId } }: { controller: ProductDetailController }) {
  const { urlWhatsApp } = Data.appConfig.frente
  return (
    <Block heading="Fale com um especialista">
      <LinkRow icon={<Video size={22} aria-hidden />} onClick={() => push('MyShedulesPage', { id: String(productId) })}>
        Por Vídeo
      </LinkRow>
      {urlWhatsApp && (
        <LinkRow icon={<MessageCircleMore size={22} aria-hidden />} onClick={() => launchUrl(urlWhatsApp)}>
          Por Whatsapp
        </LinkRow>
      )}
    </Block>
  )
}
