import { expect, test, vi } from 'vitest'
import { StoreModel } from '#/stores/models/StoreModel'
import { sandbox } from '#sandbox/index'
import { StoresController } from './StoresController'

test('the first store with a place is selected; a failure keeps the stores that are shown', async () => {
  const controller = new StoresController()
  await vi.waitFor(() => expect(controller.stores).not.toHaveLength(0))
  expect(controller.selected?.position).toBeDefined()
  expect(controller.stores.some(store => !store.position)).toBe(true)
  sandbox.answer('/lojas-fisicas', 500)
  await controller.fetchStores()
  expect(controller).toMatchObject({ hasFailed: true, isLoading: false })
  expect(controller.stores).not.toHaveLength(0)
})

test.each([
  [{ ddd: '11', telefone: '40020101' }, '(11) 4002-0101'],
  [{ ddd: '11', telefone: '912345678' }, '(11) 91234-5678'],
  [{ telefone: '40020101' }, '4002-0101'],
  [{ ddd: '11', telefone: '' }, ''],
])('the telephone %j reads %s', (phone, shown) => {
  expect(StoreModel.fromJson({ id: 1, ...phone }).showPhone).toBe(shown)
})

test.each([
  ['2026-05-10', 'no domingo'],
  ['2026-05-09', 'no sábado'],
  ['2026-05-06', 'na semana'],
])('on %s it is open %s', (day, hours) => {
  vi.setSystemTime(`${day}T12:00:00`)
  const store = { id: 1, horarioSegundaSexta: 'na semana', horarioSabado: 'no sábado', horarioDomingo: 'no domingo' }
  expect(StoreModel.fromJson(store).openingHours).toBe(hours)
  vi.useRealTimers()
})
