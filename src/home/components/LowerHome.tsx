import { useEffect } from 'react'
import { renewDaily } from '#/home/controllers/renewDaily'
import { WidgetHighlightOfTheDay, WidgetOffersOfTheDay } from '#/products/components/home/ofTheDay'
import { WidgetMainCategories, WidgetSegments } from '#/products/components/home/PictureCards'
import { WidgetAlmostBought, WidgetYouBought, WidgetYouVisited } from '#/products/components/home/personal'
import { WidgetNew4You, WidgetProductShowCase, WidgetShowCase } from '#/products/components/home/shelves'
import { WidgetBuyWhatsApp } from '#/products/components/home/WidgetBuyWhatsApp'
import { WidgetCampaignOne, WidgetCampaignTwo } from '#/products/components/home/WidgetCampaign'
import { WidgetPortifilio } from '#/products/components/home/WidgetPortifilio'
import { keepPlace } from './keepPlace'

/** What the home shows below its first screen: fetched once that is drawn. */
export function LowerHome() {
  useEffect(keepPlace, [])
  useEffect(renewDaily, [])
  return (
    <>
      <WidgetMainCategories />
      <WidgetPortifilio />
      <WidgetYouVisited />
      <WidgetBuyWhatsApp />
      <WidgetOffersOfTheDay />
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
    </>
  )
}
