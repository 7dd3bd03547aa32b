import { read, required } from '#/core/models/read'

interface Voltage {
  /** The product code of this variant. */
  id: number
  tensao: string
}

export const VoltageModel = {
  fromJson(json: unknown): Voltage {
    const { integer, code } = read(json)
    return { id: required(integer('id', null)), tensao: code('tensao').trim() }
  },

  /** "220V" for "220V Bivolt", unless the first word doesn't tell one variant from another. */
  shortenNames(voltages: Voltage[]) {
    const short = voltages.map(voltage => ({ ...voltage, tensao: voltage.tensao.split(' ')[0]! }))
    return new Set(short.map(({ tensao }) => tensao)).size === voltages.length ? short : voltages
  },
}
