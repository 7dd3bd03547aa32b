/** For each kind of link, the index of the partner's code in `linkParts`. The kind itself is at index 0. */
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

export function parsePartnerLink(linkParts: string[]): [code: string, clickedAt: string] | undefined {
  // For example, `linkParts` is ['Prod_Parceiro', '1001', 'OFICINAJA', '2026-05-10 15:30:00']. For this kind of link, the
  // partner's code is at index 2, and the time of the click follows it.
  const [kind = ''] = linkParts
  const codePosition = partnerCodePositions[kind]
  if (codePosition === undefined) return
  const [code, clickedAt] = linkParts.slice(codePosition)
  return code && clickedAt ? [code, clickedAt] : undefined
}
