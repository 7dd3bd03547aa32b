/** The position of the partner's code in a link's record, for each kind of link. The time of the click follows the code. */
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
  const position = partnerCodePositions[record[0] ?? '']
  const [code, clickedAt] = position ? record.slice(position) : []
  return code && clickedAt ? [code, clickedAt] : []
}
