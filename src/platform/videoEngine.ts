import type { IAgoraRTC, IAgoraRTCClient, ICameraVideoTrack, IMicrophoneAudioTrack, ITrack } from 'agora-rtc-sdk-ng'
import { Environment } from '#/core/settings'
import type { VideoEvents, VideoRoom } from './videoRoom'

/** Joins a call with the video engine Agora, which is loaded only now: it is big, and contacts its maker's servers at once. */
export function joinWithEngine(roomName: string, { onOwnPicture, onOtherPicture }: VideoEvents): VideoRoom {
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
    if (isCallOver) return stopDevices()
    camera = await engine.createCameraVideoTrack({ facingMode }).catch(() => undefined)
    if (isCallOver) return stopDevices()
    // the customer may have muted the call before the microphone was ready
    await applyMutingToDevices()
  }

  async function joinChannel(engine: IAgoraRTC) {
    const client = engine.createClient({ mode: 'live', codec: 'vp8', role: 'host' })
    leaveChannel = () => void client.leave() // set before joining, so that the customer can leave meanwhile
    listenToOtherParticipant(client)
    const noToken = null
    await client.join(Environment.videoAppId, roomName, noToken)
    const ownTracks = [microphone, camera].filter(track => track !== undefined)
    if (ownTracks.length && !isCallOver) await client.publish(ownTracks)
  }

  function listenToOtherParticipant(client: IAgoraRTCClient) {
    const updateOtherParticipantStream = () => {
      const [other] = client.remoteUsers // undefined if the other participant has left: the page then shows no picture
      if (!isCallOver) onOtherPicture(toMediaStream([other?.videoTrack, other?.audioTrack]))
    }
    client.on('user-published', (user, kind) => {
      void client.subscribe(user, kind).then(updateOtherParticipantStream, () => undefined)
    })
    client.on('user-unpublished', updateOtherParticipantStream)
    client.on('user-left', updateOtherParticipantStream)
  }

  // if joining fails, the page goes on waiting for the other participant, and the customer can leave
  void joinCall().catch(() => undefined)

  function showOwnPicture() {
    if (!isCallOver) onOwnPicture(toMediaStream([camera]))
  }

  async function applyMutingToDevices() {
    const isMicrophoneMuted = isMutedByCustomer || isPaused
    // fails for a device that is already closed
    await Promise.all([microphone?.setMuted(isMicrophoneMuted), camera?.setMuted(isPaused)]).catch(() => undefined)
  }

  function stopDevices() {
    for (const track of [microphone, camera]) {
      track?.close()
      // while the customer switches cameras, `close` stops only the old one, but `getMediaStreamTrack` returns the new one
      track?.getMediaStreamTrack().stop()
    }
  }

  return {
    setMuted(isMuted) {
      isMutedByCustomer = isMuted
      void applyMutingToDevices()
    },
    setPaused(isPausedNow) {
      isPaused = isPausedNow
      void applyMutingToDevices()
    },
    async switchCamera() {
      facingMode = facingMode === 'user' ? 'environment' : 'user'
      await camera?.setDevice({ facingMode }).catch(() => undefined)
      if (isCallOver) return stopDevices()
      showOwnPicture()
    },
    leave() {
      isCallOver = true
      stopDevices()
      leaveChannel()
    },
  }
}

function toMediaStream(tracks: (ITrack | undefined)[]) {
  const existingTracks = tracks.filter(track => track !== undefined)
  if (!existingTracks.length) return undefined
  return new MediaStream(existingTracks.map(track => track.getMediaStreamTrack()))
}
