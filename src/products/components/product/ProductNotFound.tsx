/*
 * Tells the customer that the product wasn't found. It needs no product data, and its only button
 * leads back to the previous page.
 */
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { EmptyPage } from '#/core/components/EmptyPage'
import { StoreMark } from '#/core/components/icons/StoreMark'
import { goBack } from '#/routes/stack'

export const ProductNotFound = () => (
  <EmptyPage icon={<StoreMark size={64} />} title="O produto não foi encontrado! :(">
    <ButtonBackgroundColorWidget onClick={goBack}>Voltar</ButtonBackgroundColorWidget>
  </EmptyPage>
)
