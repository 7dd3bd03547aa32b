import { createElement, type SVGProps } from 'react'

interface IconData {
  node: [tag: string, attributes: Record<string, string>][]
}

/** Draws the library's icons in place of its own frame, which can do much more and would weigh 2 kB in the start. */
export default function createLucideIcon({ node }: IconData) {
  return ({ size = 24, ...rest }: SVGProps<SVGSVGElement> & { size?: number }) => {
    const isSpoken = 'aria-label' in rest || 'role' in rest
    const frame = {
      ...{ width: size, height: size, viewBox: '0 0 24 24', fill: 'none', stroke: 'currentColor', strokeWidth: 2 },
      ...{ strokeLinecap: 'round', strokeLinejoin: 'round', 'aria-hidden': !isSpoken || undefined },
    } as const
    const parts = node.map(([tag, attributes]) => createElement(tag, attributes))
    return createElement('svg', { ...frame, ...rest }, parts)
  }
}
