import { TriangleAlert } from 'lucide-react'
import { ListRow } from '#/core/components/ListRow'
import { Panel } from '#/core/components/Panel'

/** Explains why an order may arrive in several parts. */
export const CardInfoResume = () => (
  <Panel isPadded={false}>
    <ListRow
      icon={<TriangleAlert size={24} aria-hidden />}
      title="ATENÇÃO"
      text="Lembramos que a Torvale opera com mais de um centro de distribuição. Se você comprou mais de um produto, eles poderão ser expedidos em momentos diferentes, mas eles vão chegar, pode ficar tranquilo(a)!"
    />
  </Panel>
)
