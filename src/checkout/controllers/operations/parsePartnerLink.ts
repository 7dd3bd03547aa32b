/**
 * The position of the partner's code in the record of a link, for each kind of link. The time of the click follows the code. Example:
 * `['Prod_Parceiro', '1001', 'OFICINAJA', '2026-05-10 15:30:00']`.
 */
const partnerCodePositions: Record<string, number> = {
  Parceiro: 1,
  Prod_Parceiro: 2,
  Parceiro_Afiliado: 2,
  SharedListFavorite_Parc: 2,
  Affiliate_Parc: 1,
  Categ_Parceiro_Afiliado: 3,
  SubCateg_Parceiro_Afiliado: 4,
  Sector_Parceiro_Afiliado: 5,
}

/** Returns the partner who has led the customer here, from the record of the link that opened the app. Empty if it names none. */
export function parsePartnerLink(record: string[]): [] | [code: string, clickedAt: string] {
  const [kind = ''] = record
  const position = partnerCodePositions[kind]
  if (!position) return []
  const [code, clickedAt] = record.slice(position)
  return code && clickedAt ? [code, clickedAt] : []
}
