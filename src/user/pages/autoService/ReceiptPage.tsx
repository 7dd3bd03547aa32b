/*
 * Lists the invoice documents of the request's delivery and opens the one that is tapped. The
 * page's flags decide which rows exist, and the delivery data decides whether a row can be tapped.
 * A help button follows if the request has more steps.
 */
import { useNotifier } from '#/core/ChangeNotifier'
import { LoadWidget } from '#/core/components/LoadWidget'
import { Panel } from '#/core/components/Panel'
import { DocumentRow } from '#/user/components/autoService/DocumentRow'
import { MoreHelpButton } from '#/user/components/autoService/MoreHelpButton'
import { ServicePage } from '#/user/components/autoService/ServicePage'
import * as documents from '#/user/controllers/autoService/documents'
import type { AutoServicePages } from './table'

/** Offers the invoice of a delivery as a document to print and as XML, which bookkeepers need. */
export function ReceiptPage({ controller, request, hasInvoice, hasXml }: AutoServicePages['ReceiptPage']) {
  // The controller comes from an earlier page, so this page only subscribes to it. Without the
  // subscription, the veil at the end wouldn't follow `isLoadingDocument`.
  const { isLoadingDocument } = useNotifier(controller)
  // `dataNF` may be undefined, in which case both rows get a falsy `onTap` and have only their
  // `missingText` to offer. The `hasInvoice` flag isn't the same as `documents.hasInvoice`, which
  // tests the delivery itself.
  const { dataNF, followUps } = request
  return (
    <ServicePage controller={controller}>
      <main className="cards">
        <h2>Como podemos te ajudar ?</h2>
        {(hasInvoice || hasXml) && (
          <Panel isPadded={false}>
            {hasInvoice && (
              <DocumentRow
                text="Para imprimir a segunda via da nota fiscal"
                missingText="Nota fiscal não está disponível no momento."
                onTap={dataNF && documents.hasInvoice(dataNF) && (() => documents.openInvoice(controller, dataNF))}
              />
            )}
            {hasXml && (
              <DocumentRow
                text="Para baixar o XML"
                missingText="XML não está disponível no momento."
                onTap={!!dataNF?.id && (() => documents.openInvoiceXml(controller, dataNF))}
              />
            )}
          </Panel>
        )}
        {!!followUps.length && <MoreHelpButton onTap={() => controller.onTapValidationsActions(request)} />}
      </main>
      {isLoadingDocument && <LoadWidget isVeil message="Aguarde..." color="var(--primary-text)" />}
    </ServicePage>
  )
}
