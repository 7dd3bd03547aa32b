import { shopDateParts } from '#/core/functions/dates'
import { read, required } from '#/core/models/read'

export type StoreModel = ReturnType<typeof StoreModel.fromJson>

/** A store that customers can walk into. */
export const StoreModel = {
  fromJson(json: unknown) {
    const { integer, text, code, decimal, flag } = read(json)
    const latitude = decimal('latitude')
    const longitude = decimal('longitude')
    const hours = { weekdays: text('horarioSegundaSexta'), saturday: text('horarioSabado'), sunday: text('horarioDomingo') }
    return {
      id: required(integer('id', null)),
      name: text('nome'),
      zipCode: code('cep'),
      street: text('endereco'),
      number: code('numero'),
      neighborhood: text('bairro'),
      city: text('cidade'),
      state: text('uf'),
      /** None when the service doesn't know where it stands. */
      position: latitude && longitude ? ([latitude, longitude] as [number, number]) : undefined,
      mapsLink: text('linkMaps'),
      photos: [text('foto1').replaceAll('\\', ''), text('foto2'), text('foto3')].filter(Boolean),
      showPhone: formatStorePhone(code('ddd'), code('telefone')),
      isComingSoon: flag('emBreve'),
      hours,
      /** Today's hours; empty when it is closed. */
      get openingHours() {
        const { weekday } = shopDateParts()
        return weekday === 0 ? hours.sunday : weekday === 6 ? hours.saturday : hours.weekdays
      },
    }
  },
}

/** "11" and "40020101" -> "(11) 4002-0101"; new numbers have a digit more before the last four. */
function formatStorePhone(area: string, number: string) {
  if (!number) return ''
  const parts = number.length > 4 ? `${number.slice(0, -4)}-${number.slice(-4)}` : number
  return area ? `(${area}) ${parts}` : parts
}
