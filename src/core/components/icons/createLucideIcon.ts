import { createElement, type SVGProps } from 'react'

interface IconData {
  node: [tag: string, attributes: Record<string, string>][]
}

/**
 * Replaces the function of the same name in `lucide-react` (see `vite.config.ts`). The original can do much more, but would make
 * the first script 2 kB larger.
 */
export default function createLucideIcon({ node }: IconData) {
  return ({ size = 24, ...rest }: SVGProps<SVGSVGElement> & { size?: number }) => {
    const isForScreenReaders = 'aria-label' in rest || 'role' in rest
    const defaults = {
      width: size,
      height: size,
      viewBox: '0 0 24 24',
      fill: 'none',
      stroke: 'currentColor',
      strokeWidth: 2,
      strokeLinecap: 'round',
      strokeLinejoin: 'round',
      'aria-hidden': isForScreenReaders ? undefined : true,
    } as const
    const shapes = node.map(([tag, attributes]) => createElement(tag, attributes))
    return createElement('svg', { ...defaults, ...rest }, ...shapes)
  }
}
