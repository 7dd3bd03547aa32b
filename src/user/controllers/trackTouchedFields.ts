/**
 * For a form that changes a record: gives what the customer has touched since the form's `start`, as it is now. What they typed
 * back counts too, since an earlier try may have been heard. Fields that say something only together go together.
 */
export function trackTouchedFields<R extends object>(start: Partial<R>, ...together: (readonly (keyof R)[])[]) {
  const touched = new Set<keyof R>()
  return (now: R) => {
    for (const key of Object.keys(now) as (keyof R)[]) {
      if (now[key] === start[key]) continue
      for (const each of together.find(keys => keys.includes(key)) ?? [key]) touched.add(each)
    }
    return Object.fromEntries([...touched].map(key => [key, now[key]])) as Partial<R>
  }
}
