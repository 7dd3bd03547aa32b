import { Hono } from 'hono'
import { toSlug } from '../catalogue/slug'
import { stores } from '../freight/freight'

/** By the pickup stores' codes; Curitiba has none yet. */
const positions: Record<number, [latitude: number, longitude: number]> = {
  1: [-23.5656, -46.6514],
  2: [-23.6495, -46.7019],
  3: [-22.9056, -47.0608],
  4: [-19.9245, -43.9352],
}
const SOON = 5

/** The stores that customers can walk into. */
export const physicalStores = new Hono().get('/lojas-fisicas', c =>
  c.json({
    results: stores.map(({ id, idBranch, name, zipCode, street, number, neighborhood, city, state }) => {
      const [latitude, longitude] = positions[id] ?? [0, 0]
      const isSoon = id === SOON
      return {
        ...{ id, idFilial: idBranch, cnpj: '', nome: name, cep: zipCode, endereco: street, numero: number },
        ...{ bairro: neighborhood, cidade: city, uf: state, latitude, longitude, emBreve: isSoon },
        linkMaps: latitude ? `https://www.openstreetmap.org/?mlat=${latitude}&mlon=${longitude}` : '',
        ...{ foto1: `/pictures/lojas/loja-${id}-${toSlug(name.replace('Torvale ', ''))}.svg`, foto2: '', foto3: '' },
        ...(isSoon ? {} : { ddd: '11', telefone: '40020101', dataInauguracao: '2015-03-10' }),
        horarioSegundaSexta: isSoon ? null : '08:00 às 18:00',
        horarioSabado: isSoon ? null : '08:00 às 13:00',
        horarioDomingo: null,
      }
    }),
  }),
)
