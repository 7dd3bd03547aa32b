const brands = {
  hiper: ['HIPER', '#a3172b'],
  amex: ['AMEX', '#1f5f8b'],
  elo: ['ELO', '#1d1d1d'],
  visa: ['VISA', '#1a2f7a'],
  diners: ['DINERS', '#2d5d7c'],
  master: ['MASTER', '#8a2b06'],
  aura: ['AURA', '#21557a'],
  jcb: ['JCB', '#1b6b3a'],
  discover: ['DISCOVER', '#8a4300'],
  default: ['', '#5c5c5c'],
} as const

export type CardBrandName = keyof typeof brands

/** A small picture of a payment card with its brand's name on it. The picture has no name if the brand is unknown. */
export function CardBrand({ brand, height = 24 }: { brand: CardBrandName; height?: number }) {
  const [name, colour] = brands[brand]
  return (
    <svg height={height} width={height * 1.5} viewBox="0 0 48 32" role="img" aria-label={name || 'Cartão'}>
      <rect width="48" height="32" rx="5" fill={colour} />
      <path d="M0 6h48v4H0z" fill="#fff" opacity={name ? 0.18 : 0.6} />
      {name ? (
        <text x="24" y="24" fill="#fff" fontSize={name.length > 6 ? 8 : 10.5} fontWeight="700" textAnchor="middle">
          {name}
        </text>
      ) : (
        <path d="M6 17h9v7H6zM20 21h21v3H20z" fill="#fff" opacity="0.8" />
      )}
    </svg>
  )
}
