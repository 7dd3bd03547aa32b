import { getConfigGeneric } from '#/appConfig/ConfigRepository'
import { Data } from '#/appConfig/Data'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { read } from '#/core/models/read'
import { isAndroid } from '#/core/settings'

export class MySpaceController extends ChangeNotifier {
  /** True if the menu offers video calls with a specialist. The store can switch them off, also for one platform only. */
  showFrente = false

  constructor() {
    super()
    void this.getInit()
  }

  /** Loads whether the menu offers video calls. */
  async getInit() {
    // "frente a frente" is the store's name for a video call with a specialist
    const { showFrenteAndroid, showFrenteIOS } = Data.appConfig.frente
    const isOffered = read(await getConfigGeneric()).flag('habilitaFrenteaFrente')
    const isOnForPlatform = isAndroid ? showFrenteAndroid : showFrenteIOS
    this.showFrente = isOffered && isOnForPlatform
    this.notifyListeners()
  }
}
