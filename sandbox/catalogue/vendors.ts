/*
 * Turns two short tables into the brands and the outside sellers of the catalogue. Each row
 * becomes an object when the module loads: its slug comes from the name and its id from the
 * position in the table. The order of the rows therefore matters, since a row inserted in between
 * changes the id of every row after it. `getBrand` then finds a finished brand by name.
 */
import { toSlug } from './slug'
import type { CatalogueBrand, CatalogueSeller } from './types'

/** The first three brands are the store's own. */
const brandData: [name: string, colour: string, accent: string][] = [
  ['KVO', '#1357a6', '#ffc400'],
  ['Tolma', '#d8222a', '#23272e'],
  ['Vexi', '#f5b400', '#23272e'],
  ['Drovak', '#f26a1b', '#23272e'],
  ['Brenork', '#0f8b8d', '#f4a300'],
  ['Ferranzul', '#1b6fc2', '#ff7a00'],
  ['Marteluz', '#c8102e', '#ffc20e'],
  ['Quarvo', '#3c4654', '#f26a1b'],
  ['Tupanor', '#1f7a4d', '#f4b400'],
  ['Jatorque', '#e04e12', '#2d3540'],
  ['Guarapex', '#2f8f3e', '#23272e'],
  ['Bigornal', '#4a5563', '#e23b2e'],
  ['Prumeta', '#f2c10f', '#1f2a37'],
  ['Lixandor', '#b5432a', '#f2c10f'],
  ['Voltagal', '#274690', '#ffd43b'],
  ['Torcival', '#a51d2d', '#9aa3ac'],
  ['Arcomel', '#e8890c', '#1f2a37'],
  ['Soldanor', '#0c6b8a', '#ff7a00'],
  ['Hidrovaz', '#1484c9', '#ffc400'],
  ['Compresul', '#c62f2f', '#f4f6f8'],
  ['Pneumazo', '#2563a8', '#e23b2e'],
  ['Cerrabem', '#6a4c2f', '#d8a13c'],
  ['Serralvo', '#2e7d5b', '#f26a1b'],
  ['Trincafer', '#58616c', '#ffc400'],
  ['Oxamar', '#0b7a75', '#e9c46a'],
  ['Rebitano', '#7b2d43', '#f4b400'],
  ['Parafuzo', '#3d5a80', '#ee6c4d'],
  ['Escadoro', '#d9a404', '#2d3540'],
  ['Botinar', '#5b4636', '#f2a33a'],
  ['Luvaris', '#1e88a8', '#f26a1b'],
  ['Visorama', '#335c9e', '#53c1de'],
  ['Jardinel', '#3f8f2f', '#f4b400'],
  ['Podarim', '#d9480f', '#2f3b2c'],
  ['Gramavel', '#2b8a57', '#ffd43b'],
  ['Bombalto', '#1c5fa8', '#9aa3ac'],
  ['Pintarol', '#7a3e9d', '#ffc400'],
  ['Corantis', '#c2255c', '#4dabf7'],
  ['Medirex', '#23395b', '#c8f04a'],
  ['Lumibrax', '#e3a008', '#274690'],
  ['Cofrenal', '#343a46', '#d8a13c'],
  ['Armazenor', '#2c6fb3', '#f26a1b'],
  ['Rodalem', '#c7361d', '#3a4048'],
  ['Elevanor', '#1d4e89', '#f26a1b'],
]

/**
 * The ids run 7, 16, 25 and so on, up to 385 for the 43rd row. `house` depends on the position
 * too: a row put before Vexi would push it to index 3 and out of the house brands.
 */
export const brands: CatalogueBrand[] = brandData.map(([name, colour, accent], i) => ({
  id: 7 + i * 9,
  name,
  slug: toSlug(name),
  colour,
  accent,
  house: i < 3,
}))

/**
 * Throws on an unknown name, so callers needn't check for undefined. The name must match exactly:
 * "kvo" fails although "KVO" exists.
 */
export function getBrand(name: string): CatalogueBrand {
  const brand = brands.find(each => each.name === name)
  if (!brand) throw new Error(`No brand ${name}`)
  return brand
}

/**
 * The ids start at 301 in steps of 13 and are unique only among the sellers: the fourth one gets
 * 340, which is also the id of the brand Medirex.
 */
const sellerData: [name: string, companyName: string, city: string, state: string][] = [
  ['Ferragens Ipê Roxo', 'Ipê Roxo Comércio de Ferragens Ltda', 'Londrina', 'PR'],
  ['Casa do Torneiro', 'Casa do Torneiro Máquinas Ltda', 'Joinville', 'SC'],
  ['Oficina Serra Clara', 'Serra Clara Equipamentos Automotivos Ltda', 'Caxias do Sul', 'RS'],
  ['EPI do Vale', 'Vale Seguro Equipamentos de Proteção Ltda', 'Taubaté', 'SP'],
  ['Depósito Boa Obra', 'Boa Obra Materiais e Ferramentas Ltda', 'Uberlândia', 'MG'],
  ['Jardim & Campo Araçá', 'Araçá Máquinas Agrícolas Ltda', 'Rio Verde', 'GO'],
  ['Mundo da Solda', 'MDS Soldas e Abrasivos Ltda', 'Contagem', 'MG'],
  ['Tintas Maré Alta', 'Maré Alta Tintas e Acessórios Ltda', 'Itajaí', 'SC'],
]

/** The other companies that sell in this shop. Products that the store itself sells have no seller. */
export const sellers: CatalogueSeller[] = sellerData.map(([name, companyName, city, state], i) => ({
  id: 301 + i * 13,
  name,
  slug: toSlug(name),
  companyName,
  city,
  state,
}))
