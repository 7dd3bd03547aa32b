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

/** The functions by which a video call tells its page what to show. */
export interface VideoOutput {
  /** Called when the devices are ready, and again after a switch of cameras. `picture` is undefined if there is no camera. */
  setOwnPicture: (picture: MediaStream | undefined) => void
  /** Called when the other participant's video and sound arrive, and with undefined when they leave or the connection is lost. */
  setOtherStream: (stream: MediaStream | undefined) => void
}

/** Returns at once, but joins the call only after the customer has allowed or refused the camera and the microphone. */
export const joinRoom = (name: string, output: VideoOutput) =>
  Environment.videoAppId ? joinWithEngine(name, output) : joinBetweenTabs(name, output)

/**
 * The two participants of `joinBetweenTabs` send each other these messages:
 *
 * 1. `joined`: sent to everybody by the participant who has just joined.
 * 2. `offer`: the reply of the participant who was there before.
 * 3. `answer`: accepts the offer.
 * 4. `leaving`: sent by a participant who ends the call.
 */
interface SignalingMessage {
  type: 'joined' | 'leaving' | RTCSdpType
  from: string
  /** Undefined if the message is for everybody. */
  to?: string
  /** WebRTC's description of the connection. Only the messages `offer` and `answer` have it. */
  sdp?: string
}

/** Connects two tabs of one browser, so that developers can try calls without the engine Agora. Nobody else can take part. */
function joinBetweenTabs(name: string, { setOwnPicture, setOtherStream }: VideoOutput): VideoRoom {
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

  /** Creates a connection to the other participant, with the customer's own video and sound. Closes the earlier connection. */
  function replaceConnection() {
    connection?.close()
    const newConnection = new RTCPeerConnection()
    connection = newConnection
    if (ownStream) {
      for (const track of ownStream.getTracks()) newConnection.addTrack(track, ownStream)
    }
    newConnection.ontrack = ({ streams }) => setOtherStream(streams[0])
    newConnection.onconnectionstatechange = () => {
      const isLost = ['disconnected', 'failed'].includes(newConnection.connectionState)
      const isCurrent = newConnection === connection // a replaced connection may still report that it is lost
      if (isLost && isCurrent) setOtherStream(undefined)
    }
    return newConnection
  }

  async function createAndSendOfferOrAnswer(newConnection: RTCPeerConnection, otherId: string) {
    // creates an answer if the connection has already got an offer, otherwise an offer
    await newConnection.setLocalDescription()
    await waitForNetworkAddresses(newConnection)
    const { type, sdp } = newConnection.localDescription!
    send({ type, to: otherId, sdp })
  }

  async function handleSignalingMessage({ type, from, to, sdp }: SignalingMessage) {
    const isForOther = to && to !== ownId
    if (isCallOver || isForOther) return
    if (type === 'leaving') setOtherStream(undefined)
    if (type === 'joined') await sendOffer(from)
    if (type === 'offer') await acceptOffer(from, { type, sdp })
    if (type === 'answer') await connection?.setRemoteDescription({ type, sdp })
  }

  async function sendOffer(otherId: string) {
    const newConnection = replaceConnection() // already sends the customer's own video and sound
    const ownKinds = ownStream?.getTracks().map(({ kind }) => kind) ?? []
    for (const kind of ['audio', 'video']) {
      // a customer without a camera or a microphone still wants to see and hear the other participant
      if (!ownKinds.includes(kind)) newConnection.addTransceiver(kind, { direction: 'recvonly' })
    }
    await createAndSendOfferOrAnswer(newConnection, otherId)
  }

  async function acceptOffer(otherId: string, offer: RTCSessionDescriptionInit) {
    const newConnection = replaceConnection()
    await newConnection.setRemoteDescription(offer)
    await createAndSendOfferOrAnswer(newConnection, otherId) // an answer, because the connection has an offer now
  }

  async function openCameraOrOnlyMicrophone() {
    const cameraAndMicrophone = await openDevices({ audio: true, video: { facingMode } })
    // if there is no camera, or it is refused, the customer can still speak
    return cameraAndMicrophone ?? openDevices({ audio: true })
  }

  async function joinCall() {
    const stream = await openCameraOrOnlyMicrophone() // undefined if neither can be opened
    if (isCallOver) return stopTracks(stream)
    ownStream = stream
    applyMuting()
    const hasCamera = !!stream?.getVideoTracks().length
    setOwnPicture(hasCamera ? stream : undefined)
    channel.onmessage = ({ data }) => void handleSignalingMessage(data).catch(() => undefined)
    send({ type: 'joined' })
  }
  void joinCall()

  function applyMuting() {
    for (const track of ownStream?.getAudioTracks() ?? []) track.enabled = !isMutedByCustomer && !isPaused
    for (const track of ownStream?.getVideoTracks() ?? []) track.enabled = !isPaused
  }

  async function replaceCamera(stream: MediaStream, oldTrack: MediaStreamTrack, newTrack: MediaStreamTrack) {
    stream.removeTrack(oldTrack)
    stream.addTrack(newTrack)
    applyMuting()
    // the connection would keep the old track, so replace it there too
    const sender = connection?.getSenders().find(({ track }) => track === oldTrack)
    await sender?.replaceTrack(newTrack)
    // the stream is the same, but the page must draw it again, because it mirrors only the picture of the front camera
    setOwnPicture(stream)
  }

  return {
    setMuted(isMuted) {
      // stored, because the microphone may not be ready yet
      isMutedByCustomer = isMuted
      applyMuting()
    },
    setPaused(isPausedNow) {
      isPaused = isPausedNow
      applyMuting()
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
      send({ type: 'leaving' })
      isCallOver = true
      connection?.close()
      channel.close()
      stopTracks(ownStream)
    },
  }
}

/** Waits until the browser has added all network addresses of this device to the connection's offer or answer. */
const waitForNetworkAddresses = (connection: RTCPeerConnection) =>
  new Promise<void>(resolve => {
    const resolveIfComplete = () => {
      if (connection.iceGatheringState === 'complete') resolve()
    }
    connection.onicegatheringstatechange = resolveIfComplete
    resolveIfComplete()
  })

/** Asks for the camera or the microphone. Undefined if there is none, or the customer refuses. */
const openDevices = (constraints: MediaStreamConstraints) =>
  navigator.mediaDevices?.getUserMedia(constraints).catch(() => undefined)

function stopTracks(stream: MediaStream | undefined) {
  for (const track of stream?.getTracks() ?? []) track.stop()
}
