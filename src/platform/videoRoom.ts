import { Environment } from '#/core/settings'
import { randomId } from './randomId'
import { joinWithEngine } from './videoEngine'

/** A talk between two who know the room's name. */
export interface VideoRoom {
  mute: (isMuted: boolean) => void
  /** The other sees and hears nothing while the customer is away. */
  pause: (isAway: boolean) => void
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

type Message = { from: string; to?: string; description?: RTCSessionDescriptionInit; isLeaving?: true }

/** Enters at once; camera and microphone follow as soon as the customer lets them, or stay off. */
export const joinRoom = (name: string, events: VideoEvents) =>
  Environment.videoAppId ? joinWithEngine(name, events) : joinWithBrowser(name, events)

/** Without the outside engine both are pages of this app in one browser: nobody else takes part. */
function joinWithBrowser(name: string, { onOwnPicture, onPicture }: VideoEvents): VideoRoom {
  const me = randomId()
  const channel = new BroadcastChannel(`video-${name}`)
  let connection: RTCPeerConnection | undefined
  let own: MediaStream | undefined
  let hasLeft = false
  let facing = 'user'
  let isSilent = false
  let isResting = false

  const say = (message: Omit<Message, 'from'>) => hasLeft || channel.postMessage({ from: me, ...message } satisfies Message)

  function connect(other: string) {
    connection?.close()
    const next = new RTCPeerConnection()
    connection = next
    for (const track of own?.getTracks() ?? []) next.addTrack(track, own!)
    next.ontrack = ({ streams }) => onPicture(streams[0])
    next.onconnectionstatechange = () => {
      if (next === connection && ['disconnected', 'failed'].includes(next.connectionState)) onPicture(undefined)
    }
    // all the ways to reach each other are sent at once
    next.onicegatheringstatechange = () => {
      if (next.iceGatheringState === 'complete') say({ to: other, description: next.localDescription!.toJSON() })
    }
    return next
  }

  async function listen({ from, to, description, isLeaving }: Message) {
    if (hasLeft || (to && to !== me)) return
    if (isLeaving) return onPicture(undefined)
    if (!description) {
      const next = connect(from)
      // whoever shows or says nothing still wants to see and hear
      const given = own?.getTracks().map(({ kind }) => kind)
      for (const kind of ['audio', 'video']) if (!given?.includes(kind)) next.addTransceiver(kind, { direction: 'recvonly' })
      await next.setLocalDescription()
    } else if (description.type === 'offer') {
      const next = connect(from)
      await next.setRemoteDescription(description)
      await next.setLocalDescription()
    } else await connection?.setRemoteDescription(description)
  }

  async function begin() {
    // without a camera the customer can still speak
    const picture = (await openDevices({ audio: true, video: { facingMode: facing } })) ?? (await openDevices({ audio: true }))
    if (hasLeft) return stopTracks(picture)
    own = picture
    hush()
    onOwnPicture(own?.getVideoTracks().length ? own : undefined)
    channel.onmessage = ({ data }) => void listen(data).catch(() => undefined)
    say({})
  }
  void begin()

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
    pause(isAway) {
      isResting = isAway
      hush()
    },
    async switchCamera() {
      facing = facing === 'user' ? 'environment' : 'user'
      const [before] = own?.getVideoTracks() ?? []
      if (!own || !before) return
      // many phones have one camera at a time
      before.stop()
      const picture = await openDevices({ video: { facingMode: facing } })
      if (hasLeft) return stopTracks(picture)
      const [next] = picture?.getVideoTracks() ?? []
      if (!next) return
      own.removeTrack(before)
      own.addTrack(next)
      hush()
      await connection
        ?.getSenders()
        .find(({ track }) => track === before)
        ?.replaceTrack(next)
      onOwnPicture(own)
    },
    leave() {
      say({ isLeaving: true })
      hasLeft = true
      connection?.close()
      channel.close()
      stopTracks(own)
    },
  }
}

const openDevices = (wanted: MediaStreamConstraints) => navigator.mediaDevices?.getUserMedia(wanted).catch(() => undefined)

function stopTracks(picture: MediaStream | undefined) {
  for (const track of picture?.getTracks() ?? []) track.stop()
}
