import { useController } from '#/core/ChangeNotifier'
import { AsyncContent } from '#/core/components/AsyncContent'
import type { AutoServiceController } from '#/user/controllers/autoService/AutoServiceController'
import { ServiceOptionsController } from '#/user/controllers/autoService/ServiceOptionsController'
import { AutoServiceResultsNotFound } from './AutoServiceResultsNotFound'
import { AutoServiceSkeleton } from './AutoServiceSkeleton'
import { NeedHelpOptions } from './NeedHelpOptions'

type Props = {
  controller: AutoServiceController
  delivery?: string
  /** The id of the option that the customer has chosen before. Undefined for the first options. */
  parent?: string
  /** Needed only for the first options: for all others, the service returns a heading. */
  heading?: string
}

/** Lists the options of one step of the help with an order. */
export function ServiceOptions({ controller, delivery, parent, heading }: Props) {
  const optionsLoader = useController(() => new ServiceOptionsController(controller.orderId, delivery, parent))
  return (
    <main className="cards">
      <AsyncContent
        loader={optionsLoader}
        failureText="Não foi possível carregar as opções"
        skeleton={<AutoServiceSkeleton itemCount={parent ? 10 : 2} />}
      >
        {options =>
          options.length ? (
            <NeedHelpOptions
              heading={heading ?? options[0]!.heading}
              options={options}
              onTap={option => controller.onTapValidations(option, delivery)}
            />
          ) : (
            <AutoServiceResultsNotFound message="Nenhuma opção foi encontrada." />
          )
        }
      </AsyncContent>
    </main>
  )
}
