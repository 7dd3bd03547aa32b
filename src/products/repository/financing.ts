import { post } from '#/core/repository/http'
import { Environment } from '#/core/settings'

interface Applicant {
  email: string
  nome: string
  telefone: string
}

/** Asks the store to call the customer about a loan, such as one from the bank BNDES. Returns true if the store accepts this. */
export async function sendBndes(
  { email, nome, telefone }: Applicant,
  product: { productId: number; value: number; title: string },
) {
  const answer = await post(Environment.urlProduct, '/financiamento/bndes/email', {
    email,
    nome,
    telefone,
    codProduto: product.productId,
    valorProduto: product.value,
    descricaoProduto: product.title,
  })
  return answer.isSuccess
}
