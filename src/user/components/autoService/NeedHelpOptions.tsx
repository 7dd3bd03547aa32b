/*
 * Turns service nodes into rows and hands the whole tapped node back, so the caller decides where
 * it leads.
 */
import { ListRow } from '#/core/components/ListRow'
import { Panel } from '#/core/components/Panel'
import type { ServiceNode } from '#/user/models/autoService/ServiceNode'

type Props = {
  heading: string
  /**
   * The ids are the keys of the rows, so they must differ within a list.
   */
  options: ServiceNode[]
  onTap: (option: ServiceNode) => unknown
}

export const NeedHelpOptions = ({ heading, options, onTap }: Props) => (
  <Panel title={heading} isPadded={false}>
    {options.map(option => (
      <ListRow key={option.id} title={option.subject} onClick={() => onTap(option)} />
    ))}
  </Panel>
)
