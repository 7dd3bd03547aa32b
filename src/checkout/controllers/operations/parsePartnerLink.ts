/** Where a link's record holds the partner's code; the time of the click comes right after it. */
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

/** The partner who led the customer here, from the record of the link that opened the app. */
export function parsePartnerLink([kind = '', ...items]: string[]): [] | [code: string, clickedAt: string] {
  const place = partnerCodePositions[kind]
  const [code, clickedAt] = place ? items.slice(place - 1) : []
  return code && clickedAt ? [code, clickedAt] : []
}
