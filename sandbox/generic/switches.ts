import { Hono } from 'hono'

/** The store's switches. */
const values = {
  habilitaEntregaZuno: true,
  horarioCorteEntregaZuno: 14,
  habilitaOutlet: false,
  habilitaSorteio: false,
  bitPix: true,
  bitMktplacePix: true,
  bitMktplaceBoleto: true,
  valorMaximoPix: 20000,
  valorMinimoPorCartao: 50,
  habilitarPagamentoDoisCartoesAPP: true,
  tempoRetornoSocketCartao: 10,
  habilitaKudoraDeCliente: true,
  bitAutoAtendimentoOracle: true,
  exibeDataEntrega: true,
  utilizarVitrineChaordicHome: true,
  bitPainelAfiliados: true,
  exibeChatVendasHome: true,
  habilitaFrenteaFrente: true,
  pontosReviewTexto: 50,
  pontosReviewVideo: 200,
  qtdMinCaracteresReview: 30,
}

export const switches = new Hono().get('/config', c => c.json({ results: values }))
