type Field = HTMLInputElement | HTMLTextAreaElement

/** Handles the `invalid` event of a form field. */
export function focusFirstInvalidField(event: { currentTarget: Field; preventDefault: () => void }) {
  // keeps the browser from showing its own message
  event.preventDefault()
  const field = event.currentTarget
  const allFields = [...(field.form?.elements ?? [])] as Field[]
  const firstInvalidField = allFields.find(other => other.willValidate && !other.validity.valid)
  // if a form can't be sent, the browser sends this event to each of its invalid fields
  if (field === firstInvalidField) field.focus()
}
