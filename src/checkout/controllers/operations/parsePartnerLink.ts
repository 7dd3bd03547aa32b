/** Where each kind of link has the partner's code. Example: `['Prod_Parceiro', '1001', 'OFICINAJA', '2026-05-10 15:30:00']`. */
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

/** Returns undefined if the link has no partner. */
export function parsePartnerLink(linkParts: string[]): [code: string, clickedAt: string] | undefined {
  const [kind = ''] = linkParts
  const codePosition = partnerCodePositions[kind]
  if (codePosition === undefined) return
  const [code, clickedAt] = linkParts.slice(codePosition)
  return code && clickedAt ? [code, clickedAt] : undefined
}
