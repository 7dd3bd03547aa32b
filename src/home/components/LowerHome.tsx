/*
 * Puts the lower shelves of the home in order and tells them through `ShelvesContext` whether they
 * were there from the start. Most shelves fetch their own data from the home's state, so this
 * component redraws only for what changes the order. When the offers of the week are late, the
 * offers of the day move to the top and the week's offers take a place further down.
 */
import { useEffect, useState } from 'react'
import { refreshHomeAtMidnight } from '#/home/controllers/refreshHomeAtMidnight'
import { EventBanners } from './eventBanners'
import { LazyShelf, ShelvesContext } from './LazyShelf'
import { ListOffersOfTheWeekWidget } from './ListOffersOfTheWeekWidget'
import { WidgetHighlightOfTheDay, WidgetOffersOfTheDay } from './ofTheDay'
import { WidgetMainCategories, WidgetSegments } from './PictureCards'
import { WidgetAlmostBought, WidgetYouBought, WidgetYouVisited } from './personal'
import { WidgetNew4You, WidgetProductShowCase, WidgetShowCase } from './shelves'
import { useHomeValue } from './useHomeValue'
import { WidgetBuyWhatsApp } from './WidgetBuyWhatsApp'
import { WidgetCampaignOne, WidgetCampaignTwo } from './WidgetCampaign'
import { WidgetPortifilio } from './WidgetPortifilio'

/** The part of the home below the first screen. Its code is loaded separately, so that the first screen appears sooner. */
export function LowerHome() {
  // The empty list makes this run once, when the lower home appears, and not at every redraw.
  useEffect(refreshHomeAtMidnight, [])
  const areOffersOfTheWeekLate = useHomeValue(home => home.areOffersOfTheWeekLate)
  const hasOffersOfTheWeek = useHomeValue(home => home.listOffersOfTheWeek.length > 0)
  // One object for the whole life of the component. It is changed in place on purpose: a new
  // object would redraw every shelf that reads the context.
  const [shelves] = useState({ areDrawn: false })
  useEffect(() => {
    // Effects run after the first render, so the shelves of that render still read false. Each
    // `LazyShelf` reads the value once, when it is created, and one added from now on finds true.
    shelves.areDrawn = true
  }, [shelves])
  return (
    <ShelvesContext value={shelves}>
      {areOffersOfTheWeekLate && <WidgetOffersOfTheDay />}
      <EventBanners areLate />
      <WidgetMainCategories />
      <WidgetPortifilio />
      <WidgetYouVisited />
      <WidgetBuyWhatsApp />
      {!areOffersOfTheWeekLate && <WidgetOffersOfTheDay />}
      {areOffersOfTheWeekLate && hasOffersOfTheWeek && <LazyShelf height={430}>{() => <ListOffersOfTheWeekWidget />}</LazyShelf>}
      <WidgetYouBought />
      <WidgetAlmostBought />
      <WidgetSegments />
      <WidgetShowCase />
      <WidgetHighlightOfTheDay />
      <WidgetCampaignOne />
      <WidgetShowCase isMostPopular />
      <WidgetProductShowCase typeShowCase="bestSellers" />
      <WidgetNew4You />
      <WidgetCampaignTwo />
      <WidgetProductShowCase typeShowCase="freeShippingFestival" />
    </ShelvesContext>
  )
}
