import type { ReactNode } from 'react'
import { CardBrand, type CardBrandName } from './icons/CardBrand'
import { ListRow } from './ListRow'

type Props = {
  brand: CardBrandName
  name: string
  /** Only its last four characters are shown. */
  number?: string
  /** A second line, such as "Você pagará 3 x R$ 100,00". The card's number then stands in the first line. */
  text?: ReactNode
  /** Shows name and number in one line: "Visa **** 1234". */
  isShort?: boolean
  /** Shown at the right, for example an `IconButton`. */
  end?: ReactNode
  onClick?: () => unknown
}

/** A row with a payment card. Put it into a `<Panel isPadded={false}>`. */
export function CardLine({ brand, name, number, text, isShort = false, end, onClick }: Props) {
  const maskedNumber = number && `${isShort ? '****' : '**** **** ****'} ${number.slice(-4)}`
  const isNumberInTitle = isShort || !!text
  return (
    <ListRow
      icon={<CardBrand brand={brand} height={28} />}
      title={isNumberInTitle && maskedNumber ? `${name} ${maskedNumber}` : name}
      text={isNumberInTitle ? text : maskedNumber}
      end={end}
      onClick={onClick}
    />
  )
}
