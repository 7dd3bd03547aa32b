import { read } from '#/core/models/read'

export type DeviceLoginModel = ReturnType<typeof DeviceLoginModel.fromJson>

/** A phone or a computer on which the customer is signed in. */
export const DeviceLoginModel = {
  fromJson(json: unknown) {
    const { text, code: textOrNumber } = read(json)
    return {
      id: textOrNumber('_id'),
      /** "MOB" if the customer has signed in with this app. */
      channel: text('channel'),
      platform: text('platform'),
      version: textOrNumber('version'),
      deviceKey: textOrNumber('deviceKey'),
      title: text('title'),
    }
  },
}
