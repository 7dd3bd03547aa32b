type Field = HTMLInputElement | HTMLTextAreaElement

/** What a field does when its form can't be sent: the first faulty one gets the focus, and the browser's own bubble stays away. */
export function focusFirstInvalidField(event: { currentTarget: Field; preventDefault: () => void }) {
  event.preventDefault()
  const fields = [...(event.currentTarget.form?.elements ?? [])] as Field[]
  if (fields.find(field => field.willValidate && !field.validity.valid) === event.currentTarget) event.currentTarget.focus()
}
