import 'leaflet/dist/leaflet.css'
import { circleMarker, divIcon, type Map as LeafletMap, map as mapOf, marker, tileLayer } from 'leaflet'
import { type RefObject, useEffect, useRef } from 'react'
import { Environment } from '#/core/settings'
import { getPositionIfAllowed } from '#/platform/location'
import type { StoreModel } from '#/stores/models/StoreModel'
import styles from './StoresMap.module.css'

const streetZoom = 18
/** Shown while no store has a place. */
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
  selected?: StoreModel
  /** What lies over its foot. */
  overlay: RefObject<HTMLElement | null>
}

/** A map with a mark for each store; the one that is selected stands in the middle of what the foot leaves free. */
export function StoresMap({ stores, selected, overlay }: Props) {
  const place = useRef<HTMLDivElement>(null)
  const map = useRef<LeafletMap | undefined>(undefined)

  // biome-ignore lint/correctness/useExhaustiveDependencies: the map opens once; later it is moved
  useEffect(() => {
    const drawn = mapOf(place.current!, { zoomControl: false })
    map.current = drawn
    drawn.attributionControl.setPrefix(false)
    if (!selected) drawn.setView(brazilView.centre, brazilView.zoom)
    const tiles = Environment.mapTiles
    const attribution = URL.canParse(tiles) ? `Mapa: ${new URL(tiles).host}` : ''
    tileLayer(tiles, { maxZoom: 19, attribution }).addTo(drawn)
    void getPositionIfAllowed().then(position => {
      if (position && map.current === drawn) circleMarker(position, { radius: 8, className: styles.phone }).addTo(drawn)
    })
    return () => {
      map.current = undefined
      drawn.remove()
    }
  }, [])

  useEffect(() => {
    const marks = stores.flatMap(({ position, name }) =>
      position ? [marker(position, { icon: pin, alt: name, title: name })] : [],
    )
    for (const mark of marks) mark.addTo(map.current!)
    return () => {
      for (const mark of marks) mark.remove()
    }
  }, [stores])

  useEffect(() => {
    if (!selected?.position) return
    map.current?.fitBounds([selected.position], {
      maxZoom: streetZoom,
      paddingTopLeft: [0, pinHeight],
      paddingBottomRight: [0, overlay.current!.clientHeight],
    })
  }, [selected, overlay])

  return <section ref={place} className={styles.map} aria-label="Mapa das lojas" />
}
