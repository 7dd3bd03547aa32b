import { useLayoutEffect, useState } from 'react'
import { AppBarKVO } from '#/home/components/AppBarKVO'
import { Menu } from '#/home/components/Menu'
import { PullToRefresh } from '#/home/components/PullToRefresh'
import { HomeController } from '#/home/controllers/HomeController'
import { WidgetBanners, WidgetThematicBanners } from '#/products/components/home/banners'
import { ListOffersOfTheWeekWidget } from '#/products/components/home/ListOffersOfTheWeekWidget'
import { WidgetHighlightOfTheDay, WidgetOffersOfTheDay } from '#/products/components/home/ofTheDay'
import { WidgetMainCategories, WidgetSegments } from '#/products/components/home/PictureCards'
import { WidgetAlmostBought, WidgetYouBought, WidgetYouVisited } from '#/products/components/home/personal'
import { WidgetNew4You, WidgetProductShowCase, WidgetShowCase } from '#/products/components/home/shelves'
import { WidgetBuyWhatsApp } from '#/products/components/home/WidgetBuyWhatsApp'
import { WidgetCampaignOne, WidgetCampaignTwo } from '#/products/components/home/WidgetCampaign'
import { WidgetPortifilio } from '#/products/components/home/WidgetPortifilio'
import styles from './HomePage.module.css'

/** The shop window. */
export function HomePage() {
  const [home] = useState(() => new HomeController())
  // before the first painting, so that it shows what is on its way
  useLayoutEffect(() => home.getInit(), [home])

  return (
    <>
      <AppBarKVO />
      <PullToRefresh onRefresh={() => home.refresh()} />
      <main className={styles.column}>
        <div className={styles.top}>
          <WidgetBanners />
          <WidgetThematicBanners />
        </div>
        <ListOffersOfTheWeekWidget />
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
      </main>
      <Menu />
    </>
  )
}
