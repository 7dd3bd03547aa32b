/*
 * Requests the physical stores and parses the entries under `results` into store models.
 */
import { get, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { StoreModel } from '#/stores/models/StoreModel'

export const getAllStores = () =>
  toResult(get(Environment.urlGeneric, '/lojas-fisicas'), answer => answer.parseList('results', StoreModel.fromJson))
