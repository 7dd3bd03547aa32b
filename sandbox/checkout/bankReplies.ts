export interface BankReply {
  status: 'ATIVO' | 'APROVADO' | 'AUTORIZADO' | 'EM PROCESSAMENTO' | 'CANCELADO'
  message: string
}

/** The bank's replies about one card. Without `first`, the bank never replies. `final` follows if `first` decided nothing. */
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

/** Every reply that the bank can send. */
export const allBankReplies = [approved, waiting, processing, authorised, ...refusals]

const repliesBySecurityCode: Record<string, BankReplies> = {
  // each refusal has a code of its own, from 111 to 115
  ...Object.fromEntries(refusals.map((first, i) => [111 + i, { first }])),
  222: { first: processing, final: approved },
  223: { first: authorised },
  224: { first: waiting, final: approved },
  333: {},
}

/** Chooses the bank's replies by the card's security code. The bank approves every card whose code isn't listed above. */
export const getBankReplies = (securityCode: string) => repliesBySecurityCode[securityCode] ?? { first: approved }
