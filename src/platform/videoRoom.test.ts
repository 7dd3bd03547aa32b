import { expect, test, vi } from 'vitest'
import { joinRoom } from './videoRoom'

test('a customer who refuses the camera can speak, and one who mutes before the microphone is ready stays muted', async () => {
  const microphone = { enabled: true, stop: () => {} }
  const stream = { getTracks: () => [microphone], getAudioTracks: () => [microphone], getVideoTracks: () => [] }
  const getUserMedia = async ({ video }: MediaStreamConstraints) => (video ? Promise.reject(new Error('refused')) : stream)
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia } })
  const onOwnPicture = vi.fn()
  const room = joinRoom('sala', { onOwnPicture, onOtherPicture: () => {} })
  room.setMuted(true)
  await vi.waitFor(() => expect(onOwnPicture).toHaveBeenCalledWith(undefined))
  expect(microphone.enabled).toBe(false)
  room.setMuted(false)
  expect(microphone.enabled).toBe(true)
  room.leave()
  vi.unstubAllGlobals()
})
