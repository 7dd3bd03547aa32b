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
  /** The id of the option that the customer has chosen on the page before. Undefined on the first page. */
  parent?: string
  /** The heading of the first page. On later pages, the heading comes from the service. */
  heading?: string
}

/** Lists what the customer may need help with. A tap on an option opens more options, information or a form. */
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
