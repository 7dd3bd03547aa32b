import { Check, Ticket } from 'lucide-react'
import type { ReactNode } from 'react'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { Panel } from '#/core/components/Panel'
import { replaceAll } from '#/routes/stack'
import { useBack } from '#/routes/useBack'
import { AutoServiceAppBar } from '#/user/components/autoService/AutoServiceAppBar'
import { ForBuyer } from '#/user/components/tracking/ForBuyer'
import { goToDeliveries, goToTicket } from '#/user/controllers/serviceTicket/waysOut'
import styles from './TicketPage.module.css'
import type { ServiceTicketPages } from './table'

/** What became of a request. There is no way back to its steps. */
export function TicketPage(props: ServiceTicketPages['TicketPage']) {
  const { success, incidentId = '', ticketNumber = '', customer, clientId, orderId, orderDate } = props
  const order = { customer, clientCode: clientId, orderCode: orderId, orderDate }
  useBack(() => true)
  return (
    <>
      <AutoServiceAppBar orderId={orderId} orderDate={orderDate} onBack={null} />
      <ForBuyer customer={customer}>
        <main className="cards">
          {success ? (
            <Result
              icon={<Check size={24} strokeWidth={3} />}
              title="Estamos processando sua solicitação."
              text="Em breve você receberá um e-mail com mais informações."
              way={<ButtonOutilneWidget onClick={() => goToTicket(incidentId, ticketNumber)}>ver ticket</ButtonOutilneWidget>}
            >
              <p>
                O número do seu ticket <b className={styles.number}>{ticketNumber}</b>.
              </p>
            </Result>
          ) : (
            <Result
              hasFailed
              icon={<Ticket size={24} />}
              title="Ops! Não foi possível processar seu ticket."
              text="Tente novamente dentro de instantes."
              way={<ButtonOutilneWidget onClick={() => goToDeliveries(order)}>voltar</ButtonOutilneWidget>}
            />
          )}
        </main>
      </ForBuyer>
    </>
  )
}

interface ResultProps {
  hasFailed?: boolean
  icon: ReactNode
  title: string
  text: string
  /** Beside the one to the app's home. */
  way: ReactNode
  children?: ReactNode
}

const Result = ({ hasFailed = false, icon, title, text, way, children }: ResultProps) => (
  <Panel>
    <div className={styles.result}>
      <span className={styles.icon} data-failed={hasFailed} aria-hidden>
        {icon}
      </span>
      <h2>{title}</h2>
      <p>{text}</p>
      {children}
      <div className={styles.ways}>
        {way}
        <ButtonBackgroundColorWidget onClick={() => void replaceAll('HomePage')}>navegar pelo app</ButtonBackgroundColorWidget>
      </div>
    </div>
  </Panel>
)
