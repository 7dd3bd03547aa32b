import { Environment } from '#/core/settings'
import { randomId } from './randomId'
import { joinWithEngine } from './videoEngine'

/** A video call between two participants who both know the name of the room. */
export interface VideoRoom {
  setMuted: (isMuted: boolean) => void
  /** Mutes the customer's own camera and microphone while another page covers the call. */
  setPaused: (isPaused: boolean) => void
  switchCamera: () => Promise<void>
  /** Also turns camera and microphone off. */
  leave: () => void
}

export interface VideoEvents {
  /** Called when the devices are ready, and again after a switch of cameras. `picture` is undefined if there is no camera. */
  onOwnPicture: (picture: MediaStream | undefined) => void
  /** Called when the other participant's video and sound arrive, and with undefined when they leave or the connection is lost. */
  onOtherPicture: (picture: MediaStream | undefined) => void
}

/** Returns at once, but joins the call only after the customer has allowed or refused the camera and the microphone. */
export const joinRoom = (name: string, events: VideoEvents) =>
  Environment.videoAppId ? joinWithEngine(name, events) : joinBetweenTabs(name, events)

/**
 * The two tabs of `joinBetweenTabs` connect with these messages:
 *
 * 1. The tab that has just joined sends a message without a `description` to everybody.
 * 2. The other tab sends an offer in `description`.
 * 3. The new tab accepts it, and sends its answer in `description`.
 */
interface SignalingMessage {
  from: string
  /** Undefined if the message is for everybody. */
  to?: string
  description?: RTCSessionDescriptionInit
  isLeaving?: true
}

/** Connects two tabs of one browser, so that calls can be tried without the external engine. Nobody else can take part. */
function joinBetweenTabs(name: string, { onOwnPicture, onOtherPicture }: VideoEvents): VideoRoom {
  const ownId = randomId()
  const channel = new BroadcastChannel(`video-${name}`)
  let connection: RTCPeerConnection | undefined
  let ownStream: MediaStream | undefined
  let isCallOver = false
  let facingMode = 'user'
  let isMutedByCustomer = false
  let isPaused = false

  function send(message: Omit<SignalingMessage, 'from'>) {
    if (!isCallOver) channel.postMessage({ from: ownId, ...message } satisfies SignalingMessage)
  }

  /** Closes the connection to a participant who may have left, and starts a new one with the customer's own video and sound. */
  function replaceConnection() {
    connection?.close()
    const newConnection = new RTCPeerConnection()
    connection = newConnection
    if (ownStream) for (const track of ownStream.getTracks()) newConnection.addTrack(track, ownStream)
    newConnection.ontrack = ({ streams }) => onOtherPicture(streams[0])
    newConnection.onconnectionstatechange = () => {
      const isLost = ['disconnected', 'failed'].includes(newConnection.connectionState)
      const isCurrent = newConnection === connection // a replaced connection may still report that it is lost
      if (isLost && isCurrent) onOtherPicture(undefined)
    }
    return newConnection
  }

  /** Creates this tab's part of the WebRTC connection (an offer or an answer), and sends it to the other tab. */
  function createAndSendConnectionDescription(newConnection: RTCPeerConnection, otherTab: string) {
    // the description can be sent only when the browser has added all network addresses to it
    newConnection.onicegatheringstatechange = () => {
      const isComplete = newConnection.iceGatheringState === 'complete'
      if (isComplete) send({ to: otherTab, description: newConnection.localDescription!.toJSON() })
    }
    // creates the description and starts to look for this tab's network addresses, so set the handler above before this line
    return newConnection.setLocalDescription()
  }

  async function handleSignalingMessage({ from, to, description, isLeaving }: SignalingMessage) {
    const isForOther = to && to !== ownId
    if (isCallOver || isForOther) return
    if (isLeaving) return onOtherPicture(undefined)
    const hasJustJoined = !description // except for `isLeaving`, only a participant's first message has none
    if (hasJustJoined) return sendOffer(from)
    if (description.type === 'offer') return acceptConnectionOffer(from, description)
    // the description is the other tab's answer to this tab's offer
    await connection?.setRemoteDescription(description)
  }

  async function sendOffer(otherTab: string) {
    const newConnection = replaceConnection() // already has the customer's own tracks
    const ownKinds = ownStream?.getTracks().map(({ kind }) => kind) ?? []
    for (const kind of ['audio', 'video']) {
      const isMissing = !ownKinds.includes(kind)
      // a customer without a camera or a microphone still wants to see and hear the other participant
      if (isMissing) newConnection.addTransceiver(kind, { direction: 'recvonly' })
    }
    await createAndSendConnectionDescription(newConnection, otherTab)
  }

  async function acceptConnectionOffer(otherTab: string, offer: RTCSessionDescriptionInit) {
    const newConnection = replaceConnection()
    await newConnection.setRemoteDescription(offer)
    await createAndSendConnectionDescription(newConnection, otherTab) // sends the answer
  }

  async function openCameraOrOnlyMicrophone() {
    const cameraAndMicrophone = await openDevices({ audio: true, video: { facingMode } })
    // if there is no camera, or it is refused, the customer can still speak
    return cameraAndMicrophone ?? openDevices({ audio: true })
  }

  async function joinCall() {
    const stream = await openCameraOrOnlyMicrophone()
    if (isCallOver) return stopTracks(stream)
    ownStream = stream
    applyMutingToTracks()
    const hasCamera = !!stream?.getVideoTracks().length
    onOwnPicture(hasCamera ? stream : undefined)
    channel.onmessage = ({ data }) => void handleSignalingMessage(data).catch(() => undefined)
    // an empty message tells the other tab that this one has joined
    send({})
  }
  void joinCall()

  function applyMutingToTracks() {
    for (const track of ownStream?.getAudioTracks() ?? []) track.enabled = !isMutedByCustomer && !isPaused
    for (const track of ownStream?.getVideoTracks() ?? []) track.enabled = !isPaused
  }

  async function replaceCamera(stream: MediaStream, oldTrack: MediaStreamTrack, newTrack: MediaStreamTrack) {
    stream.removeTrack(oldTrack)
    stream.addTrack(newTrack)
    applyMutingToTracks()
    const sender = connection?.getSenders().find(({ track }) => track === oldTrack)
    await sender?.replaceTrack(newTrack)
    onOwnPicture(stream)
  }

  return {
    setMuted(isMuted) {
      // stored, because the microphone may not be ready yet
      isMutedByCustomer = isMuted
      applyMutingToTracks()
    },
    setPaused(isPausedNow) {
      isPaused = isPausedNow
      applyMutingToTracks()
    },
    async switchCamera() {
      const oldTrack = ownStream?.getVideoTracks()[0]
      if (!ownStream || !oldTrack) return
      facingMode = facingMode === 'user' ? 'environment' : 'user'
      // many phones can use only one camera at a time
      oldTrack.stop()
      const newStream = await openDevices({ video: { facingMode } })
      // the customer may have left the call while the camera opened
      if (isCallOver) return stopTracks(newStream)
      const newTrack = newStream?.getVideoTracks()[0]
      // if the new camera didn't open, the call goes on with sound only
      if (newTrack) await replaceCamera(ownStream, oldTrack, newTrack)
    },
    leave() {
      // before `isCallOver` is set, because `send` does nothing afterwards
      send({ isLeaving: true })
      isCallOver = true
      connection?.close()
      channel.close()
      stopTracks(ownStream)
    },
  }
}

/** Asks for the camera or the microphone. Undefined if there is none, or the customer refuses. */
const openDevices = (constraints: MediaStreamConstraints) =>
  navigator.mediaDevices?.getUserMedia(constraints).catch(() => undefined)

function stopTracks(stream: MediaStream | undefined) {
  for (const track of stream?.getTracks() ?? []) track.stop()
}
