import { type ChangeNotifier, useNotifier } from '#/core/ChangeNotifier'
import { LoadWidget } from '#/core/components/LoadWidget'
import { useBack } from '#/routes/useBack'

/** Lies over a page that ends in a ticket while one is made: whoever left now would not learn of it. */
export function TicketVeil({ controller }: { controller: ChangeNotifier & { isLoadingTicket: boolean } }) {
  useNotifier(controller)
  useBack(() => controller.isLoadingTicket)
  return controller.isLoadingTicket && <LoadWidget isVeil message="Processando ticket..." />
}
