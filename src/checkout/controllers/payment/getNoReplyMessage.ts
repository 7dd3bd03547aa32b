import { hasNetwork } from '#/platform/network'

/** Why a discount stays as it is when the service has said nothing of it. */
export const getNoReplyMessage = async () =>
  (await hasNetwork()) ? 'Não foi possível mudar o desconto. Tente novamente' : 'Sem conexão com internet'
