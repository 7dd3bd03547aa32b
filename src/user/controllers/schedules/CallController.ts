import { ChangeNotifier } from '#/core/ChangeNotifier'
import { joinRoom, type VideoRoom } from '#/platform/videoRoom'

/** A video call. When its page closes, for whatever reason, the camera and the microphone are turned off. */
export class CallController extends ChangeNotifier {
  /** The customer's video. Undefined until the camera is on, and if there is none or the customer doesn't allow it. */
  ownPicture?: MediaStream
  /** True until the camera and the microphone are ready, or it is clear that they stay off. */
  isConnecting = true
  /** The specialist's video. Undefined while the specialist isn't in the call. */
  picture?: MediaStream
  isMuted = false
  #room: VideoRoom

  constructor(room: string) {
    super()
    this.#room = joinRoom(room, {
      setOwnPicture: picture => this.#setVideoState({ ownPicture: picture, isConnecting: false }),
      setOtherStream: stream => this.#setVideoState({ picture: stream }),
    })
  }

  override dispose() {
    this.#room.leave()
    super.dispose()
  }

  #setVideoState(change: Partial<Pick<CallController, 'ownPicture' | 'picture' | 'isConnecting'>>) {
    Object.assign(this, change)
    this.notifyListeners()
  }

  toggleMute() {
    this.isMuted = !this.isMuted
    this.#room.setMuted(this.isMuted)
    this.notifyListeners()
  }

  /** While another page covers the call, the specialist sees and hears nothing. */
  setPaused(isAway: boolean) {
    this.#room.setPaused(isAway)
  }

  switchCamera = () => this.#room.switchCamera()
}
