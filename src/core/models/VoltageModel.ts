import { read } from '#/core/models/read'

interface Voltage {
  /** The code of the product with this voltage. */
  id: number
  tensao: string
}

export const VoltageModel = {
  fromJson(json: unknown): Voltage {
    const { requiredInteger, code } = read(json) // `code` reads "220V", and also the number 220
    return { id: requiredInteger('id'), tensao: code('tensao') }
  },

  shortenNamesIfUnique(voltages: Voltage[]) {
    // "220V Bivolt" becomes "220V"
    const shortened = voltages.map(voltage => ({ ...voltage, tensao: voltage.tensao.split(' ')[0]! }))
    const differentNames = new Set(shortened.map(({ tensao }) => tensao))
    const areAllDifferent = differentNames.size === voltages.length
    return areAllDifferent ? shortened : voltages
  },
}
