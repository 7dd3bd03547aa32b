/*
 * Checks the path of a store from raw JSON to what the customer sees: which store a new controller
 * selects, and how the model builds the phone text, the photo addresses and today's opening hours.
 * The model cases pass only `id` and the fields they need, so `fromJson` must accept JSON in which
 * the others are missing.
 */
import { expect, test, vi } from 'vitest'
import { StoreModel } from '#/stores/models/StoreModel'
import { StoresController } from './StoresController'

test('at first the map shows the first store that has a position', async () => {
  const controller = new StoresController()
  await vi.waitFor(() => expect(controller.selectedStore?.position).toEqual([-23.5656, -46.6514]))
  // The test data needs at least one store without a position, because that is the case the
  // selection has to pass over.
  expect(controller.value?.some(store => !store.position)).toBe(true)
})

test.each([
  [{ ddd: '11', telefone: '40020101' }, '(11) 4002-0101'],
  [{ ddd: '11', telefone: '912345678' }, '(11) 91234-5678'],
  [{ telefone: '40020101' }, '4002-0101'],
  [{ telefone: '4002-0101' }, '4002-0101'],
  [{ ddd: '11', telefone: '' }, ''],
])('the telephone %j is shown as "%s"', (phone, text) => {
  expect(StoreModel.fromJson({ id: 1, ...phone }).showPhone).toBe(text)
})

test('the photos of a store are loaded over https, and the first may contain backslashes', () => {
  const photos = {
    foto1: 'http:\\/\\/fotos.example\\/1.jpg',
    foto2: '//fotos.example/2.jpg',
    foto3: 'http://fotos.example/3.jpg',
  }
  const expected = [1, 2, 3].map(number => `https://fotos.example/${number}.jpg`)
  expect(StoreModel.fromJson({ id: 1, ...photos }).photos).toEqual(expected)
})

test.each([
  ['2026-05-10', 'no domingo'],
  ['2026-05-09', 'no sábado'],
  ['2026-05-06', 'na semana'],
])('on %s a store shows its opening hours "%s"', (day, hours) => {
  // Without a zone the string is read as local time, and noon leaves hours of margin before the
  // weekday changes.
  vi.setSystemTime(`${day}T12:00:00`)
  const store = { id: 1, horarioSegundaSexta: 'na semana', horarioSabado: 'no sábado', horarioDomingo: 'no domingo' }
  expect(StoreModel.fromJson(store).openingHours).toBe(hours)
  vi.useRealTimers()
})
