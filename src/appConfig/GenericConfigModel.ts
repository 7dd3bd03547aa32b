import { read } from '#/core/models/read'

export type GenericConfigModel = ReturnType<typeof GenericConfigModel.fromJson>

/**
 * The generic configuration: settings that the store may change at any time, for example which features are on. They have their
 * defaults until they are loaded for the first time.
 */
export const GenericConfigModel = {
  fromJson(json: unknown) {
    const { flag, integer, decimal } = read(json)
    return {
      habilitaEntregaZuno: flag('habilitaEntregaZuno'),
      horarioCorteEntregaZuno: integer('horarioCorteEntregaZuno', 14), // hour of the day
      habilitaOutlet: flag('habilitaOutlet'),
      habilitaSorteio: flag('habilitaSorteio'),
      bitPix: flag('bitPix'),
      bitMktplacePix: flag('bitMktplacePix'),
      bitMktplaceBoleto: flag('bitMktplaceBoleto'),
      valorMaximoPix: decimal('valorMaximoPix', 1000), // reais
      valorMinimoPorCartao: decimal('valorMinimoPorCartao', 50), // reais
      habilitarPagamentoDoisCartoesAPP: flag('habilitarPagamentoDoisCartoesAPP'),
      tempoRetornoSocketCartao: integer('tempoRetornoSocketCartao', 10), // seconds
      habilitaKudoraDeCliente: flag('habilitaKudoraDeCliente', true), // customers can earn the store's points, Kudora
      bitAutoAtendimentoOracle: flag('bitAutoAtendimentoOracle'),
      exibeDataEntrega: flag('exibeDataEntrega'),
      utilizarVitrineChaordicHome: flag('utilizarVitrineChaordicHome'),
      bitPainelAfiliados: flag('bitPainelAfiliados'),
    }
  },
}
