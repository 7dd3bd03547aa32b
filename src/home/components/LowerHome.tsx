import { useEffect, useState } from 'react'
import { refreshDaily } from '#/home/controllers/refreshDaily'
import { EventBanners } from '#/products/components/home/eventBanners'
import { ListOffersOfTheWeekWidget } from '#/products/components/home/ListOffersOfTheWeekWidget'
import { WidgetHighlightOfTheDay, WidgetOffersOfTheDay } from '#/products/components/home/ofTheDay'
import { WidgetMainCategories, WidgetSegments } from '#/products/components/home/PictureCards'
import { WidgetAlmostBought, WidgetYouBought, WidgetYouVisited } from '#/products/components/home/personal'
import { ShelvesContext, ShowWhenNear } from '#/products/components/home/ShowWhenNear'
import { WidgetNew4You, WidgetProductShowCase, WidgetShowCase } from '#/products/components/home/shelves'
import { useHome } from '#/products/components/home/useHome'
import { WidgetBuyWhatsApp } from '#/products/components/home/WidgetBuyWhatsApp'
import { WidgetCampaignOne, WidgetCampaignTwo } from '#/products/components/home/WidgetCampaign'
import { WidgetPortifilio } from '#/products/components/home/WidgetPortifilio'

/** What the home shows below its first screen: fetched once that is drawn. */
export function LowerHome() {
  useEffect(refreshDaily, [])
  const areRecommendationsLate = useHome(home => home.areRecommendationsLate)
  const hasOffersOfTheWeek = useHome(home => home.listOffersOfTheWeek.length > 0)
  const [shelves] = useState({ areDrawn: false })
  useEffect(() => {
    shelves.areDrawn = true
  }, [shelves])
  return (
    <ShelvesContext value={shelves}>
      {areRecommendationsLate && <WidgetOffersOfTheDay />}
      <EventBanners areLate />
      <WidgetMainCategories />
      <WidgetPortifilio />
      <WidgetYouVisited />
      <WidgetBuyWhatsApp />
      {!areRecommendationsLate && <WidgetOffersOfTheDay />}
      {areRecommendationsLate && hasOffersOfTheWeek && (
        <ShowWhenNear height={430}>{() => <ListOffersOfTheWeekWidget />}</ShowWhenNear>
      )}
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
