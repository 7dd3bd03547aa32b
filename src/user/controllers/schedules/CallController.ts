import { ChangeNotifier } from '#/core/ChangeNotifier'
import { joinRoom, type VideoRoom } from '#/platform/videoRoom'

/** A talk by video. However it is left, camera and microphone are off afterwards. */
export class CallController extends ChangeNotifier {
  /** None without a camera. */
  ownPicture?: MediaStream
  /** Camera and microphone are on the way. */
  isConnecting = true
  /** None while the specialist is not there. */
  picture?: MediaStream
  isMuted = false
  #room: VideoRoom

  constructor(room: string) {
    super()
    this.#room = joinRoom(room, {
      onOwnPicture: picture => this.#update({ ownPicture: picture, isConnecting: false }),
      onPicture: picture => this.#update({ picture }),
    })
  }

  override dispose() {
    this.#room.leave()
    super.dispose()
  }

  #update(change: Partial<Pick<CallController, 'ownPicture' | 'picture' | 'isConnecting'>>) {
    Object.assign(this, change)
    this.notifyListeners()
  }

  toggleMute() {
    this.isMuted = !this.isMuted
    this.#room.mute(this.isMuted)
    this.notifyListeners()
  }

  pause(isAway: boolean) {
    this.#room.pause(isAway)
  }

  switchCamera = () => this.#room.switchCamera()
}
