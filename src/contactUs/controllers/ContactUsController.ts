import { getPlaces } from '#/contactUs/repository/places'
import { ChangeNotifier } from '#/core/ChangeNotifier'

/** The store's telephones, by area code. */
export class ContactUsController extends ChangeNotifier {
  places: { title: string; phone: string }[] = []
  isLoading = false
  hasFailed = false

  constructor() {
    super()
    void this.fetchPlaces()
  }

  fetchPlaces = () =>
    this.during('isLoading', async () => {
      const places = await getPlaces()
      this.hasFailed = !places
      if (places) this.places = places.sort((one, other) => (areaOf(one.phone) < areaOf(other.phone) ? -1 : 1))
    })
}

/** "(11) 4000-0100" -> "11)"; numbers without an area stand where their digits put them. */
const areaOf = (phone: string) => phone.slice(1, 4)
