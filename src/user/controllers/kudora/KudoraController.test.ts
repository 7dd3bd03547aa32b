import { expect, test, vi } from 'vitest'
import { sandbox } from '#sandbox/index'
import { KudoraController, kudoraFilters } from './KudoraController'

test('each movement is found under its filter, and a failure keeps the statement', async () => {
  const controller = new KudoraController(1001)
  await vi.waitFor(() => expect(controller.statement?.extract).not.toHaveLength(0))
  const all = controller.movements.length
  for (const filter of kudoraFilters) {
    controller.toggle(controller.statement!.extract[0]!)
    controller.filter(filter)
    expect(controller.opened).toBeUndefined()
    expect(controller.movements.length).toBeGreaterThan(0)
    if (filter !== 'Todos os Kudora') expect(controller.movements.length).toBeLessThan(all)
  }
  sandbox.answer('/pontos/extrato', 500)
  await controller.load()
  expect(controller).toMatchObject({ hasFailed: true })
  expect(controller.movements).toHaveLength(all)
})
