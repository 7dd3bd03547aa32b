/*
 * Loads the points of customer 1001 and applies the filters in turn, each to the same loaded list.
 */
import { expect, test, vi } from 'vitest'
import { KudoraController, kudoraFilters } from './KudoraController'

test('each filter shows some of the movements, and closes the details', async () => {
  const controller = new KudoraController(1001)
  await vi.waitFor(() => expect(controller.value?.extract).not.toHaveLength(0))
  // The controller starts with the filter that shows everything, so this is the full count.
  const all = controller.movements.length
  for (const filter of kudoraFilters) {
    // `setFilter` closed the movement in the round before, so this toggle opens it again.
    controller.toggleMovementDetails(controller.value!.extract[0]!)
    controller.setFilter(filter)
    expect(controller.openedMovement).toBeUndefined()
    expect(controller.movements.length).toBeGreaterThan(0)
    if (filter !== 'Todos os Kudora') expect(controller.movements.length).toBeLessThan(all)
  }
})
