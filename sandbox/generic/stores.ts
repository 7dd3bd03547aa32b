/*
 * Answers `/lojas-fisicas` with the same stores that the freight service offers for pickup, and
 * adds positions, pictures, telephone numbers and opening hours.
 */
import { Hono } from 'hono'
import { toSlug } from '../catalogue/slug'
import { stores } from '../freight/freight'

/** The positions of the stores by their ids. The store in Curitiba isn't open yet and has no position. */
const positions: Record<number, [latitude: number, longitude: number]> = {
  1: [-23.5656, -46.6514],
  2: [-23.6495, -46.7019],
  3: [-22.9056, -47.0608],
  4: [-19.9245, -43.9352],
}
const COMING_SOON = 5

export const physicalStores = new Hono().get('/lojas-fisicas', c =>
  c.json({
    results: stores.map(({ id, idBranch, name, zipCode, street, number, neighborhood, city, state }) => {
      // A store without a position gets 0 and 0. As a latitude of 0 counts as false, its
      // `linkMaps` stays empty.
      const [latitude, longitude] = positions[id] ?? [0, 0]
      // For a store that isn't open, the telephone and the opening date are missing from the
      // response, while the hours are present as null. Sunday is null for every store.
      const isComingSoon = id === COMING_SOON
      return {
        id,
        idFilial: idBranch,
        cnpj: '',
        nome: name,
        cep: zipCode,
        endereco: street,
        numero: number,
        bairro: neighborhood,
        cidade: city,
        uf: state,
        latitude,
        longitude,
        emBreve: isComingSoon,
        linkMaps: latitude ? `https://www.openstreetmap.org/?mlat=${latitude}&mlon=${longitude}` : '',
        foto1: `/pictures/lojas/loja-${id}-${toSlug(name.replace('Torvale ', ''))}.svg`,
        foto2: '',
        foto3: '',
        ...(isComingSoon ? {} : { ddd: '11', telefone: '40020101', dataInauguracao: '2015-03-10' }),
        horarioSegundaSexta: isComingSoon ? null : '08:00 às 18:00',
        horarioSabado: isComingSoon ? null : '08:00 às 13:00',
        horarioDomingo: null,
      }
    }),
  }),
)
