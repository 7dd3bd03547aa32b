import { hasNetwork } from '#/platform/network'

/** Returns the error text for when the service doesn't answer while a discount is added or removed. */
export const getNoReplyMessage = async () =>
  (await hasNetwork()) ? 'Não foi possível mudar o desconto. Tente novamente' : 'Sem conexão com internet'
