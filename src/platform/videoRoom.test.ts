/*
 * Tests the kind of call that runs between two tabs, with fake devices in place of the camera and
 * microphone. The first test joins alone and watches the microphone's track. The second runs
 * `joinRoom` against the script of the specialist's page: both exchange their messages over a real
 * `BroadcastChannel`, and `Connection` hands each side the name of the other's stream.
 */
import { runInNewContext } from 'node:vm'
import { expect, test, vi } from 'vitest'
import { specialistRoom } from '#sandbox/schedules/specialist'
import { joinRoom } from './videoRoom'

test('a customer who refuses the camera can speak, and one who mutes before the microphone is ready stays muted', async () => {
  const microphone = { enabled: true, stop: () => {} }
  const stream = { getTracks: () => [microphone], getAudioTracks: () => [microphone], getVideoTracks: () => [] }
  // The first request includes the camera and fails, so `joinRoom` asks again for the microphone
  // alone and gets this stream.
  const getUserMedia = async ({ video }: MediaStreamConstraints) => (video ? Promise.reject(new Error('refused')) : stream)
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia } })
  const setOwnPicture = vi.fn()
  const room = joinRoom('sala', { setOwnPicture, setOtherStream: () => {} })
  // No track exists yet at this moment, so the wish has to be stored. It is applied before
  // `setOwnPicture` is called, which is why waiting for that call is enough.
  room.setMuted(true)
  await vi.waitFor(() => expect(setOwnPicture).toHaveBeenCalledWith(undefined))
  expect(microphone.enabled).toBe(false)
  room.setMuted(false)
  expect(microphone.enabled).toBe(true)
  room.leave()
  vi.unstubAllGlobals()
})

/** Behaves like a browser's connection, but an offer or an answer contains only the name of its sender's stream. */
class Connection {
  iceGatheringState = 'new'
  /**
   * If a side sent its description before the gathering is complete, the other would receive this
   * text instead of a stream's name, and the last expectation would fail.
   */
  localDescription = { type: 'offer', sdp: 'not complete yet' }
  ontrack?: (event: object) => void
  onicegatheringstatechange?: () => void
  #streamName = ''
  addTrack(_: object, stream: { name: string }) {
    this.#streamName = stream.name
  }
  addTransceiver() {}
  close() {}
  async setRemoteDescription({ type, sdp }: { type: string; sdp: string }) {
    if (type === 'offer') this.localDescription.type = 'answer'
    this.ontrack!({ streams: [sdp] })
  }
  async setLocalDescription() {
    // The delay lets the caller install `onicegatheringstatechange` after its `await` and before
    // the gathering ends.
    setTimeout(() => {
      this.localDescription.sdp = this.#streamName
      this.iceGatheringState = 'complete'
      this.onicegatheringstatechange!()
    })
  }
}

/** Runs the page of the stand-in for the specialist. Returns its video element. */
async function openSpecialistPage(roomName: string) {
  const page = await specialistRoom.request('/')
  const [, script = ''] = (await page.text()).match(/<script>(.*)<\/script>/s)!
  const stream = { name: 'specialist', getTracks: () => [{}] }
  const video = { srcObject: undefined, getContext: () => ({}), captureStream: () => stream } // also replaces the canvas
  const browser = { BroadcastChannel, RTCPeerConnection: Connection, URLSearchParams, crypto, setInterval: () => {} }
  runInNewContext(script, { ...browser, document: { querySelector: () => video }, location: { search: `?sala=${roomName}` } })
  return video
}

test.each(['customer', 'specialist'])('customer and specialist see each other if the %s joins first', async first => {
  const stream = { name: 'customer', getTracks: () => [{ stop() {} }], getAudioTracks: () => [], getVideoTracks: () => [{}] }
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia: async () => stream } })
  vi.stubGlobal('RTCPeerConnection', Connection)
  // `first` also names the room, so the two runs don't share a channel.
  const earlyVideo = first === 'specialist' ? await openSpecialistPage(first) : undefined
  const setOwnPicture = vi.fn()
  const setOtherStream = vi.fn()
  const room = joinRoom(first, { setOwnPicture, setOtherStream })
  await vi.waitFor(() => expect(setOwnPicture).toHaveBeenCalled())
  const video = earlyVideo ?? (await openSpecialistPage(first))
  // Streams arrive here as bare names, because `ontrack` passes on the `sdp` text.
  await vi.waitFor(() => expect([setOtherStream.mock.lastCall, video.srcObject]).toEqual([['specialist'], 'customer']))
  room.leave()
  vi.unstubAllGlobals()
})
