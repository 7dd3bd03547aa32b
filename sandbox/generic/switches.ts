/*
 * Holds the store's switches and serves their current values at `/config`. A change or a reset
 * shows in the next response.
 */
import { Hono } from 'hono'

/** The values of the store's switches after a start. */
const defaultValues = {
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

type Switch = keyof typeof defaultValues

/**
 * This is the same object as the defaults at first, so it must be replaced and never changed in
 * place, or a reset couldn't restore them.
 */
let values = defaultValues

/**
 * Unlike `in`, this rejects inherited names such as `toString`.
 */
export const isSwitch = (name: string): name is Switch => Object.hasOwn(defaultValues, name)

export function setSwitch<Name extends Switch>(name: Name, value: (typeof defaultValues)[Name]) {
  values = { ...values, [name]: value }
}

export function resetSwitches() {
  values = defaultValues
}

export const switches = new Hono().get('/config', c => c.json({ results: values }))
