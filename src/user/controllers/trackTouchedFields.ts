/**
 * For a form that changes a record. Returns a function that takes the form's current values and returns those that the customer
 * has changed since `start`. A field that once differed is returned even if it has its first value again, because an earlier try
 * may have saved the other one. If one field of a group has changed, the whole group is returned.
 */
export function trackTouchedFields<R extends object>(start: Partial<R>, ...groups: (readonly (keyof R)[])[]) {
  const touched = new Set<keyof R>()
  return (current: R) => {
    for (const key of Object.keys(current) as (keyof R)[]) {
      if (current[key] === start[key]) continue
      const group = groups.find(keys => keys.includes(key)) ?? [key]
      for (const groupKey of group) touched.add(groupKey)
    }
    return Object.fromEntries([...touched].map(key => [key, current[key]])) as Partial<R>
  }
}
