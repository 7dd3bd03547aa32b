/*
 * Gathers the parts of a ticket into one list of expandable sections. The controller supplies the
 * ticket, products and files, while the history has its own loading state and can fail or load
 * separately. Sections without content are dropped before the panels are built, and a failure to
 * load products or files is reported below the list.
 */
import { Paperclip } from 'lucide-react'
import { useState } from 'react'
import { useNotifier } from '#/core/ChangeNotifier'
import { AsyncContent } from '#/core/components/AsyncContent'
import { ExpansionPanelList } from '#/core/components/ExpansionPanelList'
import { ListRow } from '#/core/components/ListRow'
import { Panel } from '#/core/components/Panel'
import { Skeleton } from '#/core/components/Skeleton'
import { formatMoney } from '#/core/utils/money'
import { push } from '#/routes/stack'
import { shortenName } from '#/user/controllers/tickets/shortenName'
import type { TicketDetailController } from '#/user/controllers/tickets/TicketDetailController'
import { TicketHistory } from './TicketHistory'
import styles from './tickets.module.css'

/** The products, files and messages of a ticket, each in a section that can be opened. */
export function TicketSections({ controller }: { controller: TicketDetailController }) {
  // Titles rather than positions, because positions shift as sections come and go: the history is
  // at position 1 without products and files, but at 3 with both. Titles must therefore stay
  // unique. Several sections can be open at once.
  const [openTitles, setOpenTitles] = useState<string[]>([])
  const { value: ticket, products, files, partsFailure, customerName, reload } = controller
  // Only the history is subscribed to here. Changes to the controller's other values show when the
  // parent renders again.
  const { value, isLoading, failure } = useNotifier(controller.history)
  // A section without `isMissing` passes the filter at the end, so the opening data and the
  // history are shown even when they have nothing to tell yet.
  const sections = [
    {
      title: 'Dados de Abertura',
      body: (
        <div className={styles.text}>
          <p>
            <b>Criado por: </b>
            {shortenName(customerName)}
          </p>
          <p>Descrição: {ticket?.order && `Pedido #${ticket.order}`}</p>
        </div>
      ),
    },
    {
      title: 'Produtos',
      isMissing: !products.length,
      body: products.map(({ productId, name, quantityText, total }, position) => (
        <ListRow
          // biome-ignore lint/suspicious/noArrayIndexKey: a ticket may name a product twice
          key={position}
          title={name}
          text={`${quantityText} und${total === undefined ? '' : `: ${formatMoney(total)}`}`}
          onClick={() => push('ProductDetailPage', { productId })}
        />
      )),
    },
    {
      title: 'Anexos Enviados',
      isMissing: !files.length,
      body: files.map(file => (
        <ListRow
          key={file.id}
          icon={<Paperclip size={20} aria-hidden />}
          title={file.name || 'Anexo'}
          end={null}
          onClick={() => controller.uploadAnexo(file)}
        />
      )),
    },
    {
      title: 'Histórico de atendimento',
      body: (
        <AsyncContent
          loader={{ value, isLoading, failure, load: reload }}
          showsRefusal
          skeleton={<Skeleton height={56} radius={0} />}
        >
          {messages => <TicketHistory messages={messages} customerName={customerName} />}
        </AsyncContent>
      ),
    },
  ].filter(({ isMissing }) => !isMissing)

  return (
    <Panel isPadded={false}>
      <ExpansionPanelList
        panels={sections.map(({ title, body }) => ({ header: title, body, isOpen: openTitles.includes(title) }))}
        onExpansion={(position, wasOpen) => {
          // `position` counts within the filtered list, the same one that the panels are made
          // from.
          const { title } = sections[position]!
          // Builds a new array, since a changed but identical one wouldn't cause a render. With
          // "Produtos" open, opening "Anexos Enviados" keeps both titles, and closing "Produtos"
          // then leaves only the second.
          setOpenTitles(wasOpen ? openTitles.filter(openTitle => openTitle !== title) : [...openTitles, title])
        }}
      />
      {/* shows only a retry button, and only if the products or files couldn't be loaded */}
      <AsyncContent
        loader={{ value: null, isLoading: controller.isLoading, failure: partsFailure, load: reload }}
        failureText="Não foi possível carregar os produtos e anexos"
      >
        {() => null}
      </AsyncContent>
    </Panel>
  )
}
