export type PhoneModel = ReturnType<typeof PhoneModel.fromText>

export const PhoneModel = {
  /** A typed phone: two digits of area code, then the number. */
  fromText(phone: string) {
    const digits = phone.replace(/\D/g, '')
    return { ddd: digits.slice(0, 2), telefone: digits.slice(2) }
  },
}
