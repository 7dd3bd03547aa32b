export interface Verdict {
  status: 'ATIVO' | 'APROVADO' | 'AUTORIZADO' | 'EM PROCESSAMENTO' | 'CANCELADO'
  message: string
}

/** What the bank says of a card soon after the order, and its last word when that comes later. Silence: it says nothing. */
export interface Fate {
  soon?: Verdict
  last?: Verdict
}

export const approved: Verdict = { status: 'APROVADO', message: 'Pagamento aprovado' }
export const waiting: Verdict = { status: 'ATIVO', message: 'Aguardando pagamento' }
const processing: Verdict = { status: 'EM PROCESSAMENTO', message: 'Pagamento em análise' }
const authorised: Verdict = { status: 'AUTORIZADO', message: 'Pagamento autorizado' }
const refusals = ['Limite insuficiente', 'Cartão inválido', 'Cartão expirado', 'Cartão sem desbloqueio', 'Pin inválido'].map(
  (message): Verdict => ({ status: 'CANCELADO', message }),
)

/** Everything that a bank can say. */
export const verdicts = [approved, waiting, processing, authorised, ...refusals]

const fates: Record<string, Fate> = {
  // 111 to 115
  ...Object.fromEntries(refusals.map((soon, i) => [111 + i, { soon }])),
  222: { soon: processing, last: approved },
  223: { soon: authorised },
  224: { soon: waiting, last: approved },
  333: {},
}

/** The security code decides. */
export const fateOf = (securityCode: string) => fates[securityCode] ?? { soon: approved }
