/*
 * Turns the JSON of one store into the object that the list, the map and the detail page use.
 * Texts, photos and phone are prepared once while parsing, but the opening hours are picked at
 * each read because they depend on the day.
 */
import { getShopDateParts } from '#/core/functions/dates'
import { toHttpsPictureUrl } from '#/core/models/pictureUrls'
import { read } from '#/core/models/read'
import { removeMask } from '#/core/utils/masks'

/**
 * Derived from the return value, so a field added to `fromJson` is in the type at once.
 */
export type StoreModel = ReturnType<typeof StoreModel.fromJson>

export const StoreModel = {
  fromJson(json: unknown) {
    const { requiredInteger, text, code, decimal, flag } = read(json)
    // If either coordinate is missing or 0, `position` is undefined.
    const latitude = decimal('latitude')
    const longitude = decimal('longitude')
    const hours = { weekdays: text('horarioSegundaSexta'), saturday: text('horarioSabado'), sunday: text('horarioDomingo') }
    return {
      id: requiredInteger('id'),
      name: text('nome'),
      zipCode: code('cep'),
      street: text('endereco'),
      number: code('numero'),
      neighborhood: text('bairro'),
      city: text('cidade'),
      state: text('uf'),
      position: latitude && longitude ? ([latitude, longitude] as [number, number]) : undefined,
      mapsLink: text('linkMaps'),
      photos: [text('foto1').replaceAll('\\', ''), text('foto2'), text('foto3')].filter(Boolean).map(toHttpsPictureUrl),
      showPhone: formatStorePhone(code('ddd'), removeMask(code('telefone'))),
      isComingSoon: flag('emBreve'),
      hours,
      /** Today's opening hours. Empty if the store is closed today. */
      get openingHours() {
        const { weekday } = getShopDateParts()
        // Days count from Sunday as 0 to Saturday as 6.
        if (weekday === 0) return hours.sunday
        return weekday === 6 ? hours.saturday : hours.weekdays
      },
    }
  },
}

/** Formats "11" and "40020101" as "(11) 4002-0101". Newer numbers have five digits before the hyphen. */
function formatStorePhone(area: string, number: string) {
  // An area code alone gives an empty text too, so the detail page leaves out the row.
  if (!number) return ''
  // Counts from the end, so "912345678" becomes "91234-5678".
  const localNumber = number.length > 4 ? `${number.slice(0, -4)}-${number.slice(-4)}` : number
  return area ? `(${area}) ${localNumber}` : localNumber
}
