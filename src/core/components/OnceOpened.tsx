import { type ReactNode, useState } from 'react'

/** What is folded away costs nothing until it is first opened: a long list is there at once. */
export function OnceOpened({ isOpen, children }: { isOpen: boolean; children: ReactNode }) {
  const [wasOpen, setWasOpen] = useState(isOpen)
  if (isOpen && !wasOpen) setWasOpen(true)
  return wasOpen && children
}
