import { Environment } from '#/core/settings'
import { isInShell } from './shell'
import { joinByEngine } from './videoEngine'

/** A talk between two who know the room's name. */
export interface VideoRoom {
  mute: (isMuted: boolean) => void
  /** The other sees and hears nothing while the customer is away. */
  rest: (isAway: boolean) => void
  switchCamera: () => Promise<void>
  /** Also turns camera and microphone off. */
  leave: () => void
}

export interface VideoEvents {
  /** Once inside; none without a camera. */
  onOwnPicture: (picture: MediaStream | undefined) => void
  /** Of the other; none when they have gone. */
  onPicture: (picture: MediaStream | undefined) => void
}

/** Enters at once; camera and microphone follow as soon as the customer lets them, or stay off. */
export const joinRoom = (name: string, events: VideoEvents) =>
  Environment.videoAppId ? joinByEngine(name, events) : joinAlone(events)

/** Nobody else takes part without the outside engine: in a browser, where the shop is tried out, the own picture stands for theirs. */
function joinAlone({ onOwnPicture, onPicture }: VideoEvents): VideoRoom {
  let own: MediaStream | undefined
  let hasLeft = false
  let facing = 'user'
  let isSilent = false
  let isResting = false

  async function begin() {
    // without a camera the customer can still speak
    const picture = (await capture({ audio: true, video: { facingMode: facing } })) ?? (await capture({ audio: true }))
    if (hasLeft) return stop(picture)
    own = picture
    hush()
    show()
  }
  void begin()

  function show() {
    const tracks = own?.getVideoTracks() ?? []
    onOwnPicture(tracks.length ? own : undefined)
    if (tracks.length && !isInShell) onPicture(new MediaStream(tracks))
  }

  function hush() {
    for (const track of own?.getAudioTracks() ?? []) track.enabled = !isSilent && !isResting
    for (const track of own?.getVideoTracks() ?? []) track.enabled = !isResting
  }

  return {
    mute(isMuted) {
      // also before the microphone is there
      isSilent = isMuted
      hush()
    },
    rest(isAway) {
      isResting = isAway
      hush()
    },
    async switchCamera() {
      facing = facing === 'user' ? 'environment' : 'user'
      const [before] = own?.getVideoTracks() ?? []
      if (!own || !before) return
      // many phones have one camera at a time
      before.stop()
      const picture = await capture({ video: { facingMode: facing } })
      if (hasLeft) return stop(picture)
      const [next] = picture?.getVideoTracks() ?? []
      if (!next) return
      own.removeTrack(before)
      own.addTrack(next)
      hush()
      show()
    },
    leave() {
      hasLeft = true
      stop(own)
    },
  }
}

const capture = (wanted: MediaStreamConstraints) => navigator.mediaDevices?.getUserMedia(wanted).catch(() => undefined)

function stop(picture: MediaStream | undefined) {
  for (const track of picture?.getTracks() ?? []) track.stop()
}
