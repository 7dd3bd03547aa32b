import type { ReactNode } from 'react'
import { CardBrand, type CardBrandName } from './icons/CardBrand'
import { ListRow } from './ListRow'

type Props = {
  brand: CardBrandName
  name: string
  /** Only its last four characters are shown. */
  number?: string
  /** "Você pagará 3 x R$ 100,00": the number then stands beside the name. */
  text?: ReactNode
  /** The card that a page is about: "Visa **** 1234" in one line. */
  isShort?: boolean
  /** At the right: an `IconButton`, a link. */
  end?: ReactNode
  /** Makes a row that leads on. */
  onClick?: () => unknown
}

/** A payment card, in a `<Panel isPadded={false}>`. */
export function CardLine({ brand, name, number, text, isShort = false, end, onClick }: Props) {
  const hidden = number && `${isShort ? '****' : '**** **** ****'} ${number.slice(-4)}`
  const isBeside = isShort || !!text
  return (
    <ListRow
      icon={<CardBrand brand={brand} height={28} />}
      title={isBeside && hidden ? `${name} ${hidden}` : name}
      text={isBeside ? text : hidden}
      end={end}
      onClick={onClick}
    />
  )
}
