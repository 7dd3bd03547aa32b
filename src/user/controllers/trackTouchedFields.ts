/**
 * For a form that changes a record. Returns a function that takes the form's current values and returns those that the customer
 * has changed since `start`. A field that once differed is returned even if it has its first value again, because an earlier try
 * may have saved the different value. If one field of a group has changed, the whole group is returned.
 */
export function trackTouchedFields<R extends object>(start: Partial<R>, ...groups: (readonly (keyof R)[])[]) {
  const touched = new Set<keyof R>()
  return (current: R) => {
    const fields = Object.keys(current) as (keyof R)[]
    const changedFields = fields.filter(field => current[field] !== start[field])
    for (const changedField of changedFields) {
      // a field that is in no group is its own group
      const group = groups.find(members => members.includes(changedField)) ?? [changedField]
      for (const field of group) touched.add(field)
    }
    return Object.fromEntries([...touched].map(field => [field, current[field]])) as Partial<R>
  }
}
