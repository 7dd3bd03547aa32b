import 'leaflet/dist/leaflet.css'
import { circleMarker, map as createMap, divIcon, type Map as LeafletMap, marker, tileLayer } from 'leaflet'
import { type RefObject, useEffect, useRef } from 'react'
import { Environment } from '#/core/settings'
import { getPositionIfAllowed } from '#/platform/location'
import type { StoreModel } from '#/stores/models/StoreModel'
import styles from './StoresMap.module.css'

const streetZoom = 18
/** The map shows the whole country if no store has a position. */
const brazilView = { centre: [-14.2, -51.9] as [number, number], zoom: 4 }

const pinHeight = 42
const pin = divIcon({
  className: styles.pin,
  html: '<svg viewBox="0 0 24 32" width="32" height="42"><path d="M12 0a12 12 0 0 0-12 12c0 8 12 20 12 20s12-12 12-20a12 12 0 0 0-12-12z"/><circle cx="12" cy="12" r="5"/></svg>',
  iconSize: [32, pinHeight],
  iconAnchor: [16, pinHeight],
})

type Props = {
  stores: StoreModel[]
  selectedStore?: StoreModel
  /** The element that covers the bottom of the map. */
  overlay: RefObject<HTMLElement | null>
}

/** Shows a map with a pin for each store. The selected store is in the centre of the part that `overlay` doesn't cover. */
export function StoresMap({ stores, selectedStore, overlay }: Props) {
  const container = useRef<HTMLDivElement>(null)
  const currentMap = useRef<LeafletMap | undefined>(undefined)

  // biome-ignore lint/correctness/useExhaustiveDependencies: the map is created once. The effects below update it
  useEffect(() => {
    const map = createMap(container.current!, { zoomControl: false })
    currentMap.current = map
    map.attributionControl.setPrefix(false)
    if (!selectedStore) map.setView(brazilView.centre, brazilView.zoom)
    const tiles = Environment.mapTiles
    const attribution = URL.canParse(tiles) ? `Mapa: ${new URL(tiles).host}` : ''
    tileLayer(tiles, { maxZoom: 19, attribution }).addTo(map)
    void getPositionIfAllowed().then(position => {
      const isStillShown = currentMap.current === map
      if (position && isStillShown) circleMarker(position, { radius: 8, className: styles.phone }).addTo(map)
    })
    return () => {
      currentMap.current = undefined
      map.remove()
    }
  }, [])

  useEffect(() => {
    const markers = stores.flatMap(({ position, name }) =>
      position ? [marker(position, { icon: pin, alt: name, title: name })] : [],
    )
    for (const storeMarker of markers) storeMarker.addTo(currentMap.current!)
    return () => {
      for (const storeMarker of markers) storeMarker.remove()
    }
  }, [stores])

  useEffect(() => {
    if (!selectedStore?.position) return
    currentMap.current?.fitBounds([selectedStore.position], {
      maxZoom: streetZoom,
      paddingTopLeft: [0, pinHeight],
      paddingBottomRight: [0, overlay.current!.clientHeight],
    })
  }, [selectedStore, overlay])

  return <section ref={container} className={styles.map} aria-label="Mapa das lojas" />
}
