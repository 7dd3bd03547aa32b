import { read } from '#/core/models/read'

export type DeviceLoginModel = ReturnType<typeof DeviceLoginModel.fromJson>

/** A phone or a computer on which the customer is signed in. */
export const DeviceLoginModel = {
  fromJson(json: unknown) {
    const { text, code } = read(json)
    return {
      id: code('_id'),
      /** "MOB" if the customer has signed in with this app. */
      channel: text('channel'),
      platform: text('platform'),
      version: code('version'),
      deviceKey: code('deviceKey'),
      title: text('title'),
    }
  },
}
