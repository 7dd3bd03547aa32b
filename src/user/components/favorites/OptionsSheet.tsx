import { ListRow } from '#/core/components/ListRow'
import type { DialogProps } from '#/routes/dialogs'
import type { Returns } from '#/routes/table'
import { TitledDialog } from './TitledDialog'

export type OptionsSheetParams = { title: string; options: string[] } & Returns<string>

/** Lets the customer choose one of several texts, such as an action or a quantity. Closes with the chosen text. */
export const OptionsSheet = ({ title, options, close }: DialogProps<OptionsSheetParams>) => (
  <TitledDialog title={title} close={close} isPadded={false}>
    {options.map(option => (
      <ListRow key={option} title={option} end={null} onClick={() => close(option)} />
    ))}
  </TitledDialog>
)
