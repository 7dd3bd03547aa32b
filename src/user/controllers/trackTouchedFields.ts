/**
 * For a form that changes a record. Returns a function that takes the form's values and returns those to send: the fields that
 * differ from `start`. A field that was sent once is always sent again: if the customer has changed it back, the service may
 * still have the other value. If one field of a group differs, the whole group is sent.
 */
export function trackTouchedFields<R extends object>(start: Partial<R>, ...groups: (readonly (keyof R)[])[]) {
  const touched = new Set<keyof R>()
  // a field that is in no group is its own group
  const getGroup = (field: keyof R) => groups.find(members => members.includes(field)) ?? [field]
  return (current: R) => {
    const fields = Object.keys(current) as (keyof R)[]
    const changedFields = fields.filter(field => current[field] !== start[field])
    for (const field of changedFields.flatMap(getGroup)) touched.add(field)
    return Object.fromEntries([...touched].map(field => [field, current[field]])) as Partial<R>
  }
}
