import { useNotifier } from '#/core/ChangeNotifier'
import { LoadWidget } from '#/core/components/LoadWidget'
import { useBackHandler } from '#/routes/useBackHandler'
import type { AutoServiceController } from '#/user/controllers/autoService/AutoServiceController'

export function TicketLoadingVeil({ controller }: { controller: AutoServiceController }) {
  useNotifier(controller)
  // Until the ticket exists, the customer can't go back, because they wouldn't see the result. Its files may take minutes, so don't
  // wait for them: a notice then shows the result.
  useBackHandler(() => controller.isLoadingTicket && !controller.isCompletingTicket)
  return controller.isLoadingTicket && <LoadWidget isVeil message="Processando ticket..." />
}
