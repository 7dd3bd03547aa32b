/** The logo of the express delivery: a lightning bolt and the name. */
export function ZunoMark({ height = 20 }: { height?: number }) {
  return (
    <svg height={height} width={height * 3.4} viewBox="0 0 102 30" role="img" aria-label="Zuno" fill="none">
      <path d="M15 2 3 17h8l-3 11 13-16h-8l2-10Z" fill="#ffb000" />
      <g stroke="var(--zuno)" strokeWidth="4.4" strokeLinecap="round" strokeLinejoin="round">
        <path d="M28 8h12L28 23h12.5" />
        <path d="M48 12v6.5a4.8 4.8 0 0 0 9.6 0V12" />
        <path d="M66 23v-6.5a4.8 4.8 0 0 1 9.6 0V23" />
        <circle cx="90" cy="17.3" r="5.8" />
      </g>
    </svg>
  )
}
