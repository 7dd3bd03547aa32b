import { getConfigGeneric } from '#/appConfig/ConfigRepository'
import { Data } from '#/appConfig/Data'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { read } from '#/core/models/read'
import { isAndroid } from '#/core/settings'

export class MySpaceController extends ChangeNotifier {
  /** Whether customers can talk to a salesperson. */
  showFrente = false

  constructor() {
    super()
    void this.getInit()
  }

  async getInit() {
    const { showFrenteAndroid, showFrenteIOS } = Data.appConfig.frente
    const isOn = read(await getConfigGeneric()).flag('habilitaFrenteaFrente')
    this.showFrente = isOn && (isAndroid ? showFrenteAndroid : showFrenteIOS)
    this.notifyListeners()
  }
}
