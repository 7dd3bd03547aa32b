import { type ChangeNotifier, useNotifier } from '#/core/ChangeNotifier'
import { LoadWidget } from '#/core/components/LoadWidget'
import { useBackHandler } from '#/routes/useBackHandler'

export function TicketLoadingVeil({ controller }: { controller: ChangeNotifier & { isLoadingTicket: boolean } }) {
  useNotifier(controller)
  // while the ticket is being created, the customer can't go back, because they wouldn't see the result
  useBackHandler(() => controller.isLoadingTicket)
  return controller.isLoadingTicket && <LoadWidget isVeil message="Processando ticket..." />
}
