/*
 * Reads a list of favourites from the service's JSON.
 */
import { read } from '#/core/models/read'

export type FavoritesListModel = ReturnType<typeof FavoritesListModel.fromMap>

export const FavoritesListModel = {
  fromMap(json: unknown) {
    const { integer, text, flag } = read(json)
    // Without `publico` or `listaDefault`, the list counts as public or default.
    return {
      idList: integer('codLista'),
      nameList: text('nomeLista'),
      public: flag('publico', true),
      defaultList: flag('listaDefault', true),
    }
  },
}
