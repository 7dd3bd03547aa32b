import { hasNetwork } from '#/platform/network'

/** Returns the text for a change of a discount that the service didn't answer. */
export const getNoReplyMessage = async () =>
  (await hasNetwork()) ? 'Não foi possível mudar o desconto. Tente novamente' : 'Sem conexão com internet'
