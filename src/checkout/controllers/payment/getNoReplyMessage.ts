/*
 * Words the notice for a discount change that got no reply, depending on whether there is a
 * network.
 */
import { hasNetwork } from '#/platform/network'

export const getNoReplyMessage = async () =>
  (await hasNetwork()) ? 'Não foi possível mudar o desconto. Tente novamente' : 'Sem conexão com internet'
