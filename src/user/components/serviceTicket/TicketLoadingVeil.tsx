import { type ChangeNotifier, useNotifier } from '#/core/ChangeNotifier'
import { LoadWidget } from '#/core/components/LoadWidget'
import { useBackHandler } from '#/routes/useBackHandler'

/** Covers the page while a ticket is being created. */
export function TicketLoadingVeil({ controller }: { controller: ChangeNotifier & { isLoadingTicket: boolean } }) {
  useNotifier(controller)
  // nobody can go back meanwhile, because they wouldn't see the result
  useBackHandler(() => controller.isLoadingTicket)
  return controller.isLoadingTicket && <LoadWidget isVeil message="Processando ticket..." />
}
