export interface BankReply {
  status: 'ATIVO' | 'APROVADO' | 'AUTORIZADO' | 'EM PROCESSAMENTO' | 'CANCELADO'
  message: string
}

/** What the bank says of a card soon after the order, and its last word when that comes later. Silence: it says nothing. */
export interface BankReplies {
  first?: BankReply
  final?: BankReply
}

export const approved: BankReply = { status: 'APROVADO', message: 'Pagamento aprovado' }
export const waiting: BankReply = { status: 'ATIVO', message: 'Aguardando pagamento' }
const processing: BankReply = { status: 'EM PROCESSAMENTO', message: 'Pagamento em análise' }
const authorised: BankReply = { status: 'AUTORIZADO', message: 'Pagamento autorizado' }
const refusals = ['Limite insuficiente', 'Cartão inválido', 'Cartão expirado', 'Cartão sem desbloqueio', 'Pin inválido'].map(
  (message): BankReply => ({ status: 'CANCELADO', message }),
)

/** Everything that a bank can say. */
export const allBankReplies = [approved, waiting, processing, authorised, ...refusals]

const repliesBySecurityCode: Record<string, BankReplies> = {
  // 111 to 115
  ...Object.fromEntries(refusals.map((first, i) => [111 + i, { first }])),
  222: { first: processing, final: approved },
  223: { first: authorised },
  224: { first: waiting, final: approved },
  333: {},
}

/** The security code decides. */
export const getBankReplies = (securityCode: string) => repliesBySecurityCode[securityCode] ?? { first: approved }
