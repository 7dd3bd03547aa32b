/*
 * Reads the customer's consents from JSON, one flag each.
 */
import { read } from '#/core/models/read'

export type PrivacyModel = ReturnType<typeof PrivacyModel.fromJson>

/** The consents that the customer has given. */
export const PrivacyModel = {
  fromJson(json: unknown) {
    const { flag } = read(json)
    // A consent that the service doesn't mention counts as not given, because `flag` falls back to
    // false here.
    return {
      sms: flag('sms'),
      email: flag('email'),
      push: flag('push'),
      whatsapp: flag('whatsapp'),
      termoAceite: flag('termoAceite'),
      termoSorteio: flag('termoSorteio'),
      termoAceiteAfiliados: flag('termoAceiteAfiliados'),
    }
  },
}
