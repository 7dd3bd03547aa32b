import { Phone, Store } from 'lucide-react'
import { ListRow } from '#/core/components/ListRow'
import { Panel } from '#/core/components/Panel'
import { TopBar } from '#/core/components/TopBar'
import { push } from '#/routes/stack'

/** Leads to the list of stores and to the telephone numbers. */
export const ServicePage = () => (
  <>
    <TopBar title="Atendimento" />
    <main className="cards">
      <Panel isPadded={false}>
        <ListRow
          icon={<Store size={20} aria-hidden />}
          title="Nossas lojas"
          text="Encontre a loja mais próxima de você"
          onClick={() => push('StoresPage')}
        />
        <ListRow
          icon={<Phone size={20} aria-hidden />}
          title="Fale conosco"
          text="Entre em contato pelos telefones"
          onClick={() => push('ContactUsPage')}
        />
      </Panel>
    </main>
  </>
)
