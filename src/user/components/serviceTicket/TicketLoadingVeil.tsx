import { useNotifier } from '#/core/ChangeNotifier'
import { LoadWidget } from '#/core/components/LoadWidget'
import { showInfo } from '#/core/OurSnackbar'
import { useBackHandler } from '#/routes/useBackHandler'
import type { AutoServiceController } from '#/user/controllers/autoService/AutoServiceController'
import { closeHelpPages } from '#/user/controllers/serviceTicket/createTicket'

export function TicketLoadingVeil({ controller }: { controller: AutoServiceController }) {
  useNotifier(controller)
  useBackHandler(() => {
    // until the ticket exists, the customer can't go back, because they wouldn't see the result
    if (!controller.isCompletingTicket) return controller.isLoadingTicket
    // Its files may take minutes, so don't wait for them: leave the help, where this veil covers all pages. A notice then shows
    // the result.
    closeHelpPages(controller)
    showInfo('Ticket criado. Ainda estamos enviando os dados.')
    return false // closes also the first page of the help, which has no `controller` among its parameters
  })
  return controller.isLoadingTicket && <LoadWidget isVeil message="Processando ticket..." />
}
