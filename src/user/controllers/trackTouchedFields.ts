/**
 * For a form that changes a record. Returns a function that takes the form's values and returns those to send: the fields that
 * differ from `start`.
 */
export function trackTouchedFields<R extends object>(start: Partial<R>, ...groups: (readonly (keyof R)[])[]) {
  // A field that was sent once is always sent again: if the customer changes it back, the service may still have the value that
  // was sent before.
  const fieldsToSend = new Set<keyof R>()
  // fields in the same group belong together: if one of them has changed, all are sent
  const getGroup = (field: keyof R) => groups.find(members => members.includes(field)) ?? [field]
  return function getValuesToSend(current: R) {
    const fields = Object.keys(current) as (keyof R)[]
    const changedFields = fields.filter(field => current[field] !== start[field])
    for (const field of changedFields.flatMap(getGroup)) fieldsToSend.add(field)
    return Object.fromEntries([...fieldsToSend].map(field => [field, current[field]])) as Partial<R>
  }
}
