/*
 * Turns the JSON of a pickup place into a flat object with its address, the days until a purchase
 * is ready and an estimated date. The zip code is given both as read and masked.
 */
import { read } from '#/core/models/read'
import { applyMask, masks } from '#/core/utils/masks'

/**
 * Derived from what `fromJson` returns, so a field added or renamed there changes this type too.
 */
export type EstablishmentsPickupModel = ReturnType<typeof EstablishmentsPickupModel.fromJson>

export const EstablishmentsPickupModel = {
  fromJson(json: unknown) {
    const { integer, text, code, flag } = read(json)
    const zipCode = code('zipCode')
    return {
      id: integer('id', null),
      idBranch: integer('idBranch', null),
      name: text('name'),
      zipCode,
      zipCodeMasked: applyMask(zipCode, masks.zipCode),
      street: text('street'),
      number: code('number'),
      neighborhood: text('neighborhood'),
      city: text('city'),
      state: text('state'),
      complement: text('complement'),
      time: integer('time', 1), // working days until a purchase is ready there
      isCloseEstablishment: flag('isCloseEstablishment'), // near the customer
      estimatedPickupDate: text('estimatedPickupDate', null),
    }
  },
}
