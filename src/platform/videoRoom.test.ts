import { expect, test, vi } from 'vitest'
import { joinRoom } from './videoRoom'

test('who is silent before the microphone is there stays silent', async () => {
  const microphone = { enabled: true, stop: () => {} }
  const picture = { getTracks: () => [microphone], getAudioTracks: () => [microphone] }
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia: async () => picture } })
  const onOwnPicture = vi.fn()
  const room = joinRoom('sala', { onOwnPicture, onPicture: () => {} })
  room.mute(true)
  await vi.waitFor(() => expect(onOwnPicture).toHaveBeenCalled())
  expect(microphone.enabled).toBe(false)
  room.mute(false)
  expect(microphone.enabled).toBe(true)
  room.leave()
  vi.unstubAllGlobals()
})
