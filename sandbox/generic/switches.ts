import { Hono } from 'hono'

/** The store's switches. */
const usual = {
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

type Switch = keyof typeof usual

let values = usual

export const isSwitch = (name: string): name is Switch => Object.hasOwn(usual, name)

/** Turns one and leaves the others. */
export function turn<Name extends Switch>(name: Name, value: (typeof usual)[Name]) {
  values = { ...values, [name]: value }
}

export function turnAllBack() {
  values = usual
}

export const switches = new Hono().get('/config', c => c.json({ results: values }))
