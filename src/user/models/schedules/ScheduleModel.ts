import { parseServerDate, parseServerDateTime } from '#/core/functions/dates'
import { shopNow } from '#/core/functions/shopNow'
import { read, required } from '#/core/models/read'

export type ScheduleModel = ReturnType<typeof ScheduleModel.fromMap>

/** An appointment for a video call with a specialist of the store. */
export const ScheduleModel = {
  fromMap(json: unknown) {
    const { text, code } = read(json)
    const day = text('data').slice(0, 10)
    const start = formatHour(text('inicio'))
    const end = formatHour(text('fim'))
    const startTime = required(parseServerDateTime(`${day}T${start}`))
    const endTime = required(parseServerDateTime(`${day}T${end}`))
    const status = text('status')
    return {
      idMeet: code('idMeet'),
      idCustomer: code('idCustomer'),
      customer: text('customer'),
      attendant: text('attendant'),
      /** The key to the video call. Never save it, because everybody who knows it can join the call. */
      hashRoom: code('hashRoom'),
      day,
      date: required(parseServerDate(day)),
      start,
      end,
      status,
      notes: text('notes', null),
      /** True if the specialist is already in the video call. */
      isRoomOpen: status === 'A',
      /** True while the call should be running, but the specialist hasn't joined it yet. */
      get isScheduleTime() {
        const now = shopNow()
        const isWaitingForCall = status === 'W'
        return isWaitingForCall && now > startTime.getTime() && now < endTime.getTime()
      },
    }
  },
}

/** Turns "9:00" and "09:00:00" into "09:00". */
export const formatHour = (text: string) => text.replace(/^\d:/, '0$&').slice(0, 5)
