import { ChangeNotifier } from '#/core/ChangeNotifier'
import { joinRoom, type VideoRoom } from '#/platform/videoRoom'

/** A video call. When its page closes, for whatever reason, the camera and the microphone are turned off. */
export class CallController extends ChangeNotifier {
  /** Undefined until the camera is on, or if there is none. */
  ownPicture?: MediaStream
  /** True until the camera and the microphone are ready. */
  isConnecting = true
  /** The specialist's picture. Undefined if they aren't in the call. */
  picture?: MediaStream
  isMuted = false
  #room: VideoRoom

  constructor(room: string) {
    super()
    this.#room = joinRoom(room, {
      onOwnPicture: picture => this.#setPictures({ ownPicture: picture, isConnecting: false }),
      onOtherPicture: picture => this.#setPictures({ picture }),
    })
  }

  override dispose() {
    this.#room.leave()
    super.dispose()
  }

  #setPictures(change: Partial<Pick<CallController, 'ownPicture' | 'picture' | 'isConnecting'>>) {
    Object.assign(this, change)
    this.notifyListeners()
  }

  toggleMute() {
    this.isMuted = !this.isMuted
    this.#room.setMuted(this.isMuted)
    this.notifyListeners()
  }

  /** While the customer is away, the specialist sees and hears nothing. */
  setPaused(isAway: boolean) {
    this.#room.setPaused(isAway)
  }

  switchCamera = () => this.#room.switchCamera()
}
