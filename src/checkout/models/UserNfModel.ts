/** Whom an invoice is made out to. */
export interface UserNfModel {
  codCliente: string
  nome: string
  /** Digits only. */
  cpf: string
  produtorRural: boolean
  ie: string
}
