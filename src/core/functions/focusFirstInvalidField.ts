type Field = HTMLInputElement | HTMLTextAreaElement

/**
 * Handles the `invalid` event, which every wrong field gets when its form can't be sent. Focuses only the first of them, and
 * hides the browser's own message.
 */
export function focusFirstInvalidField(event: { currentTarget: Field; preventDefault: () => void }) {
  event.preventDefault()
  const fields = [...(event.currentTarget.form?.elements ?? [])] as Field[]
  const firstInvalidField = fields.find(field => field.willValidate && !field.validity.valid)
  if (firstInvalidField === event.currentTarget) event.currentTarget.focus()
}
