import { parseServerDate, parseServerTime } from '#/core/functions/dates'
import { shopNow } from '#/core/functions/shopNow'
import { read, required } from '#/core/models/read'

export type ScheduleModel = ReturnType<typeof ScheduleModel.fromMap>

/** A talk by video with one of the store's specialists. */
export const ScheduleModel = {
  fromMap(json: unknown) {
    const { text, code } = read(json)
    const day = text('data').slice(0, 10)
    const [start, end] = [formatHour(text('inicio')), formatHour(text('fim'))]
    const startTime = required(parseServerTime(`${day}T${start}`) ?? null)
    const endTime = required(parseServerTime(`${day}T${end}`) ?? null)
    const status = text('status')
    return {
      idMeet: code('idMeet'),
      idCustomer: code('idCustomer'),
      customer: text('customer'),
      attendant: text('attendant'),
      /** Whoever knows it can enter the call: it is kept nowhere. */
      hashRoom: code('hashRoom'),
      day,
      date: required(parseServerDate(day) ?? null),
      start,
      end,
      status,
      notes: text('notes', null),
      /** The specialist is in the room. */
      isRoomOpen: status === 'A',
      get isScheduleTime() {
        return status === 'W' && shopNow() > startTime.getTime() && shopNow() < endTime.getTime()
      },
    }
  },
}

/** "9:00" -> "09:00" */
const formatHour = (text: string) => text.padStart(5, '0')
