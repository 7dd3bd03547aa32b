import { expect, test } from 'vitest'
import { faultOfPhone } from './TalkToSpecialistController'

test.each([
  ['(11) 40000100', undefined],
  ['(11) 4000010', 'Preencha esse campo!'],
  ['(11) 900000012', 'Telefone inválido'],
  ['(11) 911111234', undefined],
])('%s: %s', (phone, fault) => expect(faultOfPhone(phone)).toBe(fault))
