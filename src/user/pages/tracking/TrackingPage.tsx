/*
 * Shows the tracking steps of a delivery in a timeline and, above it, either a truck icon or a
 * panel with the order, the carrier and the tracking number. The icon appears when a help page has
 * opened this one. The carrier panel is built from the page parameters, whereas the timeline comes
 * from a `Loader` that may start with a list passed by the opener. Returning to the page and the
 * button on the empty page both call the same `load`.
 */
import { Copy, ExternalLink, PackageSearch, Truck } from 'lucide-react'
import { useController } from '#/core/ChangeNotifier'
import { AsyncContent } from '#/core/components/AsyncContent'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { EmptyPage } from '#/core/components/EmptyPage'
import { LoadWidget } from '#/core/components/LoadWidget'
import { Panel } from '#/core/components/Panel'
import { Loader } from '#/core/Loader'
import { showError, showInfo } from '#/core/OurSnackbar'
import { launchUrl } from '#/platform/launchUrl'
import { copyText } from '#/platform/share'
import { usePageTitle } from '#/routes/PageStack'
import { useOnReturnToPage } from '#/routes/useOnReturnToPage'
import { RequireOrderOwner } from '#/user/components/tracking/RequireOrderOwner'
import { Timeline } from '#/user/components/tracking/Timeline'
import { getTrackingDetail } from '#/user/repository/orders'
import styles from './TrackingPage.module.css'
import type { TrackingPages } from './table'

type Params = TrackingPages['TrackingPage']

/** Shows what has happened to a delivery so far and, once it has a tracking number, its carrier. */
export function TrackingPage(params: Params) {
  // A missing `isAutoService` counts as false. The same title goes to the page and to
  // `RequireOrderOwner`, so the two must be changed together.
  const title = params.isAutoService ? 'Rastreio da entrega' : 'Rastreio do pedido'
  usePageTitle(title)
  return (
    <RequireOrderOwner customer={params.customer} title={title}>
      <main className="cards">
        {params.isAutoService ? (
          <span className={styles.truck}>
            <Truck size={28} aria-hidden />
          </span>
        ) : (
          // `trackingId` is empty until the service knows the tracking number
          params.trackingId && <Shipment {...params} />
        )}
        <TrackingPoints {...params} />
      </main>
    </RequireOrderOwner>
  )
}

/**
 * An order without `idEntrega` is requested with an empty string, so `getTrackingDetail` gets a
 * string in either case.
 */
function TrackingPoints({ trackingList, idClient, orderNumber, idEntrega = '' }: Params) {
  // `trackingList` is undefined unless the opener has passed it, and the page table lists it under
  // `memoryOnly`, so the page must also work without it.
  const loader = useController(() => new Loader(() => getTrackingDetail(idClient, orderNumber, idEntrega), trackingList))
  // `load` is handed over as a bare function here and to the button below, so it must work without
  // being called on `loader`.
  useOnReturnToPage(loader.load)
  return (
    <AsyncContent
      loader={loader}
      failureText="Não foi possível carregar o rastreio"
      skeleton={
        <div className={styles.waiting}>
          <LoadWidget message="Carregando dados..." color="var(--primary-text)" />
        </div>
      }
    >
      {points =>
        points.length ? (
          <Panel>
            <Timeline points={points} />
          </Panel>
        ) : (
          <EmptyPage icon={<PackageSearch size={64} />} title="Ainda não há dados de rastreio desta entrega.">
            <ButtonOutilneWidget width={220} onClick={loader.load}>
              Recarregar
            </ButtonOutilneWidget>
          </EmptyPage>
        )
      }
    </AsyncContent>
  )
}

/**
 * Rendered only with a non-empty `trackingId`. The number, its copy button and the carrier's name
 * appear together, and only if `shippingCompany` has at least two characters: an empty text or "-"
 * hides all three. The carrier's link doesn't depend on that check, so it can appear without them.
 */
function Shipment({ orderNumber, idEntrega, trackingId, shippingCompany, shippingCompanyLink }: Params) {
  async function copyTrackingNumber() {
    // The result decides between the two notices, so the customer isn't told that the number was
    // copied when it wasn't.
    const isCopied = await copyText(trackingId)
    if (isCopied) showInfo('Número de rastreio copiado.')
    else showError('Não foi possível copiar')
  }

  return (
    <Panel>
      <h2 className={styles.order}>Pedido Nº {orderNumber}</h2>
      {idEntrega && (
        <p className={styles.delivery}>
          <b>Entrega: </b>
          {idEntrega}
        </p>
      )}
      {shippingCompany.length > 1 && (
        <dl className={styles.carrier}>
          <dt>Número de rastreio</dt>
          <dd>
            <span className={styles.number}>{trackingId}</span>
            <button type="button" className={styles.copy} onClick={copyTrackingNumber}>
              <Copy size={18} aria-hidden />
              Copiar
            </button>
          </dd>
          <dt>Transportadora</dt>
          <dd>
            <span className={styles.name}>{shippingCompany}</span>
          </dd>
        </dl>
      )}
      {shippingCompanyLink && (
        <ButtonOutilneWidget className={styles.link} color="var(--blue)" onClick={() => launchUrl(shippingCompanyLink)}>
          <ExternalLink size={20} aria-hidden />
          Acompanhar pela transportadora
        </ButtonOutilneWidget>
      )}
    </Panel>
  )
}
