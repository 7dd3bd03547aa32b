type Field = HTMLInputElement | HTMLTextAreaElement

/** Handles the `invalid` event of a form field. */
export function focusIfFirstInvalid(event: { currentTarget: Field; preventDefault: () => void }) {
  // the browser sends `invalid` when a form can't be sent, and would then show its own message
  event.preventDefault()
  const field = event.currentTarget
  const allFields = [...(field.form?.elements ?? [])] as Field[]
  const firstInvalidField = allFields.find(other => other.willValidate && !other.validity.valid)
  // every invalid field of the form gets an `invalid` event, but only the first one may take the focus
  if (field === firstInvalidField) field.focus()
}
