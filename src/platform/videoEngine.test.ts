/*
 * Runs calls against a fake engine whose devices note whether they are on and muted. The camera
 * starts only when a test calls `openCamera`, which lets the customer leave at the very moment
 * when a device is still opening. The tests then look at `devices`, which also keeps those that
 * have been replaced or stopped.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { joinWithEngine } from './videoEngine'

/** All cameras and microphones that a test has opened. In the end, each must be off. */
let devices: { kind: string; isOn: boolean; isMuted: boolean }[]
/**
 * Ends the latest wait for a camera. Each new wait replaces it, so call it once for the first
 * camera and again after a switch.
 */
let openCamera: () => void

/** Behaves like a track of the engine: `close` stops only the current device, and `setMuted` fails afterwards. */
function createTrack(kind: string) {
  const openDevice = () => {
    const device = { kind, isOn: true, isMuted: false, stop: () => Object.assign(device, { isOn: false }) }
    devices.push(device)
    return device
  }
  let device = openDevice()
  let isClosed = false
  return {
    getMediaStreamTrack: () => device,
    close() {
      // A second `close` doesn't reach a device that was opened after the first.
      if (!isClosed) device.stop()
      isClosed = true
    },
    async setMuted(isMuted: boolean) {
      if (isClosed) throw new Error('closed')
      device.isMuted = isMuted
    },
    // Stops the old device at once but opens the new one after the wait, even if the track was
    // closed meanwhile. That is the case in which a camera could stay on.
    async setDevice() {
      device.stop()
      await waitForCamera()
      device = openDevice()
    },
  }
}

const waitForCamera = () =>
  new Promise<void>(resolve => {
    openCamera = resolve
  })

/** The engine's connection to the call. A test sends its events with `client.emit`. */
const client = vi.hoisted(() => {
  const listeners: Record<string, () => void> = {}
  return {
    on: (event: string, listener: () => void) => void Object.assign(listeners, { [event]: listener }),
    emit: (event: string) => listeners[event]?.(),
    leave: async () => {},
    join: async () => {},
    publish: async () => {},
    remoteUsers: [] as object[],
  }
})

vi.mock('agora-rtc-sdk-ng', () => ({
  default: {
    createMicrophoneAudioTrack: async () => createTrack('microphone'),
    createCameraVideoTrack: () => waitForCamera().then(() => createTrack('camera')),
    createClient: () => client,
  },
}))
vi.stubGlobal(
  'MediaStream',
  class {
    /**
     * Keeps the tracks readable, so that a test can compare which ones a stream contains.
     */
    constructor(readonly tracks: unknown[]) {}
  },
)

beforeEach(() => {
  devices = []
  openCamera = () => {}
})

/** Joins a call up to the moment at which the camera starts. `openCamera` lets it go on. */
async function joinCall() {
  const setOwnPicture = vi.fn()
  const setOtherStream = vi.fn()
  const room = joinWithEngine('sala', { setOwnPicture, setOtherStream })
  // The microphone opens first, so one device means that the camera hasn't started yet.
  await vi.waitFor(() => expect(devices).toHaveLength(1))
  return { room, setOtherStream, waitForOwnPicture: () => vi.waitFor(() => expect(setOwnPicture).toHaveBeenCalled()) }
}

test('a customer who leaves while the camera starts leaves no device on', async () => {
  const { room } = await joinCall()
  room.leave()
  openCamera()
  // The camera still opens after the customer has left, as the second device. Waiting for it keeps
  // the next check from passing too early.
  await vi.waitFor(() => expect(devices).toHaveLength(2))
  await vi.waitFor(() => expect(devices.filter(({ isOn }) => isOn)).toEqual([]))
})

test('a customer who leaves while the camera is switched leaves no device on', async () => {
  const { room, waitForOwnPicture } = await joinCall()
  openCamera()
  await waitForOwnPicture()
  const switched = room.switchCamera()
  // Closes the track while it has no running camera. The third device, after the microphone and
  // the first camera, opens only afterwards.
  room.leave()
  openCamera()
  await switched
  expect(devices).toHaveLength(3)
  expect(devices.filter(({ isOn }) => isOn)).toEqual([])
})

test('camera and microphone pause while the customer is away, and a muted microphone stays muted', async () => {
  const { room, waitForOwnPicture } = await joinCall()
  openCamera()
  await waitForOwnPicture()
  room.setPaused(true)
  // The devices are muted before `setPaused` returns, so no wait is needed.
  expect(devices.map(({ isMuted }) => isMuted)).toEqual([true, true])
  room.setPaused(false)
  expect(devices.map(({ isMuted }) => isMuted)).toEqual([false, false])
  room.setMuted(true)
  room.setPaused(true)
  room.setPaused(false)
  // The microphone comes first: it keeps the customer's own muting, while the camera runs again.
  expect(devices.map(({ isMuted }) => isMuted)).toEqual([true, false])
  room.leave()
})

test('after a lost connection, the specialist appears with their new video', async () => {
  const { room, setOtherStream, waitForOwnPicture } = await joinCall()
  openCamera()
  await waitForOwnPicture()
  // The second round has a new track for the same participant, so a stream remembered from the
  // first would fail.
  for (const video of ['before', 'after']) {
    client.remoteUsers = [{ videoTrack: { getMediaStreamTrack: () => video } }]
    client.emit('media-reconnect-end')
    expect(setOtherStream).toHaveBeenLastCalledWith({ tracks: [video] })
  }
  room.leave()
})
