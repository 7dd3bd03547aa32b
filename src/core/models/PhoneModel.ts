export type PhoneModel = ReturnType<typeof PhoneModel.fromText>

export const PhoneModel = {
  /** Splits a phone number as a customer types it: the first two digits are the area code. */
  fromText(phone: string) {
    const digits = phone.replace(/\D/g, '')
    return { ddd: digits.slice(0, 2), telefone: digits.slice(2) }
  },
}
