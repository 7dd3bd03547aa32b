import type { IAgoraRTC, IAgoraRTCClient, ICameraVideoTrack, IMicrophoneAudioTrack, ITrack } from 'agora-rtc-sdk-ng'
import { Environment } from '#/core/settings'
import type { VideoOutput, VideoRoom } from './videoRoom'

/** Joins a call with the video engine Agora, which is loaded only for a call: it is big, and contacts its maker's servers. */
export function joinWithEngine(roomName: string, { setOwnPicture, setOtherStream }: VideoOutput): VideoRoom {
  let microphone: IMicrophoneAudioTrack | undefined
  let camera: ICameraVideoTrack | undefined
  let leaveChannel = () => {}
  let isCallOver = false
  let isMutedByCustomer = false
  let isPaused = false
  let facingMode: 'user' | 'environment' = 'user'

  async function joinCall() {
    const { default: engine } = await import('agora-rtc-sdk-ng')
    if (isCallOver) return
    await openMicrophoneAndCamera(engine)
    if (isCallOver) return
    showOwnPicture()
    await joinChannel(engine)
  }

  async function openMicrophoneAndCamera(engine: IAgoraRTC) {
    // two requests, so that a customer who has no camera, or refuses it, can still speak
    microphone = await engine.createMicrophoneAudioTrack().catch(() => undefined)
    if (isCallOver) return stopOwnTracks()
    camera = await engine.createCameraVideoTrack({ facingMode }).catch(() => undefined)
    if (isCallOver) return stopOwnTracks()
    // the customer may have muted the call before the microphone was ready
    await applyMuting()
  }

  async function joinChannel(engine: IAgoraRTC) {
    const client = engine.createClient({ mode: 'live', codec: 'vp8', role: 'host' })
    leaveChannel = () => void client.leave() // set before joining, so that the customer can leave meanwhile
    keepOtherStreamUpdated(client)
    const noToken = null
    await client.join(Environment.videoAppId, roomName, noToken)
    const ownTracks = [microphone, camera].filter(track => track !== undefined)
    if (ownTracks.length && !isCallOver) await client.publish(ownTracks)
  }

  function keepOtherStreamUpdated(client: IAgoraRTCClient) {
    const updateOtherStream = () => {
      const [other] = client.remoteUsers // undefined if the other participant has left
      if (!isCallOver) setOtherStream(toMediaStream([other?.videoTrack, other?.audioTrack]))
    }
    client.on('user-published', (user, kind) => {
      // the engine receives a participant's video or sound only after this request
      void client.subscribe(user, kind).then(updateOtherStream, () => undefined)
    })
    client.on('user-unpublished', updateOtherStream)
    client.on('user-left', updateOtherStream)
    // after a lost connection, the same participant has new video and sound
    client.on('media-reconnect-end', updateOtherStream)
  }

  // ignore a failure: the page then goes on waiting for the other participant until the customer leaves
  void joinCall().catch(() => undefined)

  function showOwnPicture() {
    if (!isCallOver) setOwnPicture(toMediaStream([camera]))
  }

  async function applyMuting() {
    const isMicrophoneMuted = isMutedByCustomer || isPaused
    // fails for a device that is already closed
    await Promise.all([microphone?.setMuted(isMicrophoneMuted), camera?.setMuted(isPaused)]).catch(() => undefined)
  }

  function stopOwnTracks() {
    for (const track of [microphone, camera]) {
      track?.close()
      // A second `close` does nothing. If the first ran while the customer switched cameras, the new camera is still on: stop it.
      track?.getMediaStreamTrack().stop()
    }
  }

  return {
    setMuted(isMuted) {
      isMutedByCustomer = isMuted
      void applyMuting()
    },
    setPaused(isPausedNow) {
      isPaused = isPausedNow
      void applyMuting()
    },
    async switchCamera() {
      facingMode = facingMode === 'user' ? 'environment' : 'user'
      // ignore a failure: `facingMode` has changed anyway, so the next tap returns to the previous camera
      await camera?.setDevice({ facingMode }).catch(() => undefined)
      if (isCallOver) return stopOwnTracks() // the customer left while the camera was opening
      showOwnPicture()
    },
    leave() {
      isCallOver = true
      stopOwnTracks()
      leaveChannel()
    },
  }
}

function toMediaStream(tracks: (ITrack | undefined)[]) {
  const existingTracks = tracks.filter(track => track !== undefined)
  if (!existingTracks.length) return undefined
  return new MediaStream(existingTracks.map(track => track.getMediaStreamTrack()))
}
