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
  /** The option that these stand below. */
  parent?: string
  /** The service names it, but for the first options. */
  heading?: string
}

/** The options below one, or the first ones. */
export function ServiceOptions({ controller, delivery, parent, heading }: Props) {
  const list = useController(() => new ServiceOptionsController(controller.orderId, delivery, parent))
  return (
    <main className="cards">
      <AsyncContent
        loader={list}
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
