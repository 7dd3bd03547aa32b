import { type ChangeNotifier, useNotifier } from '#/core/ChangeNotifier'
import { LoadWidget } from '#/core/components/LoadWidget'
import { useBackHandler } from '#/routes/useBackHandler'

/** Lies over a page that ends in a ticket while one is made: whoever left now would not learn of it. */
export function TicketVeil({ controller }: { controller: ChangeNotifier & { isLoadingTicket: boolean } }) {
  useNotifier(controller)
  useBackHandler(() => controller.isLoadingTicket)
  return controller.isLoadingTicket && <LoadWidget isVeil message="Processando ticket..." />
}
