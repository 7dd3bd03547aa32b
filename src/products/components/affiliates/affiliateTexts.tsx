/**
 * Holds two texts about the affiliate programme for customers. The explanation is a component,
 * because it needs several paragraphs; the terms are a plain string, so whoever shows them must
 * supply the element around them.
 */
export const HowItWorks = () => (
  <>
    <p>
      Depois de habilitar a função, escolha os produtos, toque na opção "Compartilhar" e divulgue o link nas suas redes sociais.
      Quando alguém comprar por ele, você ganha pontos Kudora.
    </p>
    <p>
      A comissão vale para a compra inteira do cliente, também para os produtos que ele acrescentar além daqueles que você
      compartilhou.
    </p>
    <p>
      Os pontos são creditados na sua conta de afiliado em até 15 dias após a entrega do pedido ao comprador. Acompanhe o seu
      desempenho e os pedidos de saque no Painel de Afiliados.
    </p>
  </>
)

export const programTermsText =
  'A Torvale reserva-se ao direito de suspender, excluir ou modificar o Programa de Afiliados a seu exclusivo critério e sem aviso prévio.'
