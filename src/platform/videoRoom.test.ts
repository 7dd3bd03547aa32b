import { expect, test, vi } from 'vitest'
import { joinRoom } from './videoRoom'

test('who refuses the camera can speak; who is silent before the microphone is there stays silent', async () => {
  const microphone = { enabled: true, stop: () => {} }
  const picture = { getTracks: () => [microphone], getAudioTracks: () => [microphone], getVideoTracks: () => [] }
  const getUserMedia = async ({ video }: MediaStreamConstraints) => (video ? Promise.reject(new Error('refused')) : picture)
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia } })
  const onOwnPicture = vi.fn()
  const room = joinRoom('sala', { onOwnPicture, onPicture: () => {} })
  room.mute(true)
  await vi.waitFor(() => expect(onOwnPicture).toHaveBeenCalledWith(undefined))
  expect(microphone.enabled).toBe(false)
  room.mute(false)
  expect(microphone.enabled).toBe(true)
  room.leave()
  vi.unstubAllGlobals()
})
