import type { ICameraVideoTrack, IMicrophoneAudioTrack } from 'agora-rtc-sdk-ng'
import { Environment } from '#/core/settings'
import type { VideoEvents, VideoRoom } from './videoRoom'

/** The talk goes through the outside engine. It is big, and calls its maker's hosts once it runs: it comes with the first talk. */
export function joinWithEngine(name: string, { onOwnPicture, onPicture }: VideoEvents): VideoRoom {
  let microphone: IMicrophoneAudioTrack | undefined
  let camera: ICameraVideoTrack | undefined
  let leaveEngine = () => {}
  let hasLeft = false
  let isSilent = false
  let isResting = false
  let facingMode: 'user' | 'environment' = 'user'

  async function begin() {
    const { default: engine } = await import('agora-rtc-sdk-ng')
    if (hasLeft) return
    // without a camera the customer can still speak
    microphone = await engine.createMicrophoneAudioTrack().catch(() => undefined)
    if (hasLeft) return stop()
    camera = await engine.createCameraVideoTrack({ facingMode }).catch(() => undefined)
    if (hasLeft) return stop()
    // the customer may have silenced it before it was there
    await hush()
    if (hasLeft) return
    showOwn()

    const client = engine.createClient({ mode: 'live', codec: 'vp8', role: 'host' })
    leaveEngine = () => void client.leave()
    const show = () => {
      const [other] = client.remoteUsers
      const parts = [other?.videoTrack, other?.audioTrack].flatMap(track => (track ? [track.getMediaStreamTrack()] : []))
      if (!hasLeft) onPicture(parts.length ? new MediaStream(parts) : undefined)
    }
    client.on('user-published', (user, kind) => void client.subscribe(user, kind).then(show, () => undefined))
    client.on('user-unpublished', show)
    client.on('user-left', show)
    await client.join(Environment.videoAppId, name, null)
    const own = [microphone, camera].filter(track => track !== undefined)
    if (own.length && !hasLeft) await client.publish(own)
  }
  // whoever can't enter keeps waiting for the other, and may leave
  void begin().catch(() => undefined)

  function showOwn() {
    if (!hasLeft) onOwnPicture(camera && new MediaStream([camera.getMediaStreamTrack()]))
  }

  const hush = () =>
    Promise.all([microphone?.setMuted(isSilent || isResting), camera?.setMuted(isResting)]).catch(() => undefined)

  function stop() {
    for (const track of [microphone, camera]) {
      track?.close()
      // a camera that was being switched has opened another one since
      track?.getMediaStreamTrack().stop()
    }
  }

  return {
    mute(isMuted) {
      isSilent = isMuted
      void hush()
    },
    pause(isAway) {
      isResting = isAway
      void hush()
    },
    async switchCamera() {
      facingMode = facingMode === 'user' ? 'environment' : 'user'
      await camera?.setDevice({ facingMode }).catch(() => undefined)
      if (hasLeft) return stop()
      showOwn()
    },
    leave() {
      hasLeft = true
      stop()
      leaveEngine()
    },
  }
}
