import { ChangeNotifier } from '#/core/ChangeNotifier'
import { joinRoom, type VideoRoom } from '#/platform/videoRoom'

/** A talk by video. However it is left, camera and microphone are off afterwards. */
export class CallController extends ChangeNotifier {
  /** None while the camera is not there. */
  ownPicture?: MediaStream
  /** None while the specialist is not there. */
  picture?: MediaStream
  isMuted = false
  #room: VideoRoom

  constructor(room: string) {
    super()
    this.#room = joinRoom(room, {
      onOwnPicture: picture => this.#show({ ownPicture: picture }),
      onPicture: picture => this.#show({ picture }),
    })
  }

  override dispose() {
    this.#room.leave()
    super.dispose()
  }

  #show(pictures: Partial<Pick<CallController, 'ownPicture' | 'picture'>>) {
    Object.assign(this, pictures)
    this.notifyListeners()
  }

  toggleMute() {
    this.isMuted = !this.isMuted
    this.#room.mute(this.isMuted)
    this.notifyListeners()
  }

  switchCamera = () => this.#room.switchCamera()
}
