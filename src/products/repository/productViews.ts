/*
 * Waits for the push token before it posts the event, so if that fails, nothing is sent and the
 * caller gets the error. A guest is sent with empty texts as id and email.
 */
import type { UserModel } from '#/core/models/UserModel'
import { post } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { getPushToken } from '#/platform/push'

/** Tells the recommendation service that a product was viewed. Throws if no answer comes. */
export async function clickViewProductDetail(user: UserModel | undefined, productId: number, price: number) {
  const event = {
    apiKey: Environment.searchApiKey,
    secretKey: Environment.searchSecretKey,
    source: 'app',
    pid: productId,
    price,
    deviceId: await getPushToken(),
    user: { id: user?.idClient ?? '', email: user?.email ?? '', allowMailMarketing: false },
  }
  await post(Environment.recommendationEventBase, '/v7/events/views/product', event, { token: 'none' })
}
