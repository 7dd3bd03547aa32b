import type { SVGProps } from 'react'

/** The logo of the loyalty points: a coin with a K. */
export function KudoraMark({ size = 20, ...rest }: SVGProps<SVGSVGElement> & { size?: number }) {
  return (
    <svg width={size} height={size} viewBox="0 0 24 24" aria-hidden="true" {...rest}>
      <circle cx="12" cy="12" r="11" fill="#ffb000" />
      <circle cx="12" cy="12" r="8.6" fill="none" stroke="#8a5200" strokeWidth="1.2" strokeDasharray="2 1.6" />
      <path d="M9.6 7.5v9M15 7.5l-5 4.9M11.4 11l3.9 5.5" fill="none" stroke="#5a3500" strokeWidth="2.1" strokeLinecap="round" />
    </svg>
  )
}
