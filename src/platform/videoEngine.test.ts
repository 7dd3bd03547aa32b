import { beforeEach, expect, test, vi } from 'vitest'
import { joinWithEngine } from './videoEngine'

/** All that was ever opened: each must have been stopped in the end. */
let opened: { kind: string; isOn: boolean; isMuted: boolean }[]
let openCamera: () => void

/** As the engine's: closing stops what is open now, and no call finds a closed track. */
function engineTrack(kind: string) {
  const open = () => {
    const device = { kind, isOn: true, isMuted: false, stop: () => Object.assign(device, { isOn: false }) }
    opened.push(device)
    return device
  }
  let device = open()
  let isClosed = false
  return {
    getMediaStreamTrack: () => device,
    close() {
      if (!isClosed) device.stop()
      isClosed = true
    },
    async setMuted(isMuted: boolean) {
      if (isClosed) throw new Error('closed')
      device.isMuted = isMuted
    },
    async setDevice() {
      device.stop()
      await cameraOpens()
      device = open()
    },
  }
}

const cameraOpens = () =>
  new Promise<void>(resolve => {
    openCamera = resolve
  })

vi.mock('agora-rtc-sdk-ng', () => ({
  default: {
    createMicrophoneAudioTrack: async () => engineTrack('microphone'),
    createCameraVideoTrack: () => cameraOpens().then(() => engineTrack('camera')),
    createClient: () => ({ on() {}, leave: async () => {}, join: async () => {}, publish: async () => {}, remoteUsers: [] }),
  },
}))
vi.stubGlobal('MediaStream', class {})

beforeEach(() => {
  opened = []
  openCamera = () => {}
})

/** The camera is about to start. */
async function enter() {
  const onOwnPicture = vi.fn()
  const room = joinWithEngine('sala', { onOwnPicture, onPicture: () => {} })
  await vi.waitFor(() => expect(opened).toHaveLength(1))
  return { room, isInside: () => vi.waitFor(() => expect(onOwnPicture).toHaveBeenCalled()) }
}

test('whoever leaves while the camera starts leaves nothing on', async () => {
  const { room } = await enter()
  room.leave()
  openCamera()
  await vi.waitFor(() => expect(opened).toHaveLength(2))
  await vi.waitFor(() => expect(opened.filter(({ isOn }) => isOn)).toEqual([]))
})

test('whoever leaves while the camera is switched leaves nothing on', async () => {
  const { room, isInside } = await enter()
  openCamera()
  await isInside()
  const switched = room.switchCamera()
  room.leave()
  openCamera()
  await switched
  expect(opened).toHaveLength(3)
  expect(opened.filter(({ isOn }) => isOn)).toEqual([])
})

test('camera and microphone rest while the customer is away, and what was silent before stays so', async () => {
  const { room, isInside } = await enter()
  openCamera()
  await isInside()
  room.pause(true)
  expect(opened.map(({ isMuted }) => isMuted)).toEqual([true, true])
  room.pause(false)
  expect(opened.map(({ isMuted }) => isMuted)).toEqual([false, false])
  room.mute(true)
  room.pause(true)
  room.pause(false)
  expect(opened.map(({ isMuted }) => isMuted)).toEqual([true, false])
  room.leave()
})
