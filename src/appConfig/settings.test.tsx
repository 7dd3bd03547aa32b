/*
 * These tests feed raw JSON to the parsers of the settings and of several models, and compare what
 * comes out. A changed value must reach the setting with the same name, an empty answer must give
 * usable defaults, and picture addresses must come out with https. The version test also puts the
 * parsed settings into the shared `Data.appConfig`, from which `LockApp` and `LockPage` then work.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { expect, test, vi } from 'vitest'
import { isRecord } from '#/core/models/read'
import { UserModel } from '#/core/models/UserModel'
import { Environment } from '#/core/settings'
import { LiveOfferModel } from '#/live/models/LiveOfferModel'
import { fetchCurrentBroadcasts } from '#/live/repository/broadcasts'
import { PPLProductModel } from '#/products/models/hotSite/PPLProductModel'
import { ProductDetailModel } from '#/products/models/ProductDetailModel'
import { ProductRatingModel } from '#/products/models/ProductRatingModel'
import { fetchHotsitePPL } from '#/products/repository/hotSites'
import { sandbox } from '#sandbox/index'
import { AppConfigModel } from './AppConfigModel'
import { Data } from './Data'
import { GenericConfigModel } from './GenericConfigModel'
import { LockApp } from './LockApp'
import { LockPage } from './LockPage'

/**
 * Vitest moves `vi.mock` above the imports, so the object that its factory uses must be hoisted as
 * well.
 */
const phone = vi.hoisted(() => ({ isAndroid: false }))
vi.mock('#/core/settings', async importOriginal => ({
  ...(await importOriginal<object>()),
  // As a getter, this is evaluated at each read, so a test can change the platform after the
  // modules are loaded. A plain property would keep the first value.
  get isAndroid() {
    return phone.isAndroid
  },
}))

type Settings = Record<string, unknown>

/** Returns copies of the settings. In each copy, a different setting has another value. */
function changeEachSetting(settings: Settings): Settings[] {
  // A nested group is changed one inner setting at a time. So `{ a: true, b: { c: 1, d: 2 } }`
  // gives three copies: one with `a` false, one with `c` 2 and one with `d` 3.
  return Object.entries(settings).flatMap(([name, value]) => {
    const changedValues = isRecord(value) ? changeEachSetting(value) : [changeValue(name, value)]
    return changedValues.map(changed => ({ ...settings, [name]: changed }))
  })
}

/**
 * The new value differs from the old one but keeps the type of booleans and numbers: true becomes
 * false, and 50 becomes 51. Anything else becomes the setting's own name, so a text that is read
 * from the wrong field is noticed.
 */
function changeValue(name: string, value: unknown) {
  if (typeof value === 'boolean') return !value
  return typeof value === 'number' ? value + 1 : name
}

test('each setting is read from the field with its name', () => {
  const genericConfig = GenericConfigModel.fromJson({})
  // The whole object is compared, so a parser that mixes up two fields fails, even if both have
  // the same type.
  for (const settings of changeEachSetting(genericConfig)) expect(GenericConfigModel.fromJson(settings)).toEqual(settings)

  // the address of the picture about the affiliate programme is the only setting that comes from a list
  const { affiliateMediaLink, ...appConfig } = AppConfigModel.fromJson({ home: { bannerHotSite: {} } })
  // `toMatchObject` allows for `affiliateMediaLink`, which the parsed result has in addition to
  // the settings compared here.
  for (const settings of changeEachSetting(appConfig)) expect(AppConfigModel.fromJson(settings)).toMatchObject(settings)
})

test('until the store’s settings are loaded, customers earn and use points, and payments have the usual limits', () => {
  expect(AppConfigModel.fromJson({})).toMatchObject({ showUseKudora: true, urlStoreApp: Environment.storeAppLink })
  expect(GenericConfigModel.fromJson({})).toMatchObject({
    habilitaKudoraDeCliente: true,
    valorMaximoPix: 1000,
    valorMinimoPorCartao: 50,
    horarioCorteEntregaZuno: 14,
    tempoRetornoSocketCartao: 10,
  })
})

test('Android and iPhone each have their own oldest version, and the lock page leads to the new one', () => {
  const openOutside = vi.spyOn(window, 'open').mockReturnValue(null)
  // Stores the settings for the whole app, then returns whether an iPhone and an Android phone are
  // locked, in this order.
  const isLocked = (versions: object) => {
    Data.appConfig = AppConfigModel.fromJson({
      urlStoreApp: 'https://apps.example/torvale',
      urlWebHookFeedback: 'https://chat.example',
      ...versions,
    })
    return [false, true].map(isAndroid => {
      phone.isAndroid = isAndroid
      return LockApp.isLockApp()
    })
  }
  // A minimum for one platform must leave the other one open, which has no minimum here.
  expect(isLocked({ versionMinAppIOS: '99' })).toEqual([true, false])
  expect(isLocked({ versionMinAppAndroid: '99' })).toEqual([false, true])
  // The page is drawn with the settings that the last call of `isLocked` has left in `Data`.
  render(<LockPage />)
  fireEvent.click(screen.getByText('Atualizar'))
  expect(openOutside).toHaveBeenCalledWith('https://apps.example/torvale', '_blank', 'noopener')
  cleanup()
})

const sendDocument = (collection: string, fields: object) =>
  sandbox.answer(`documents.sandbox/${collection}`, 200, [{ id: '7', fields }])

test.each<[string, (address: string) => unknown]>([
  ['the customer', foto => UserModel.fromJson({ foto }).photo],
  ['a product’s seal', urlImagemSelo => ProductDetailModel.fromJson({ id: 1, idSku: 1, urlImagemSelo }).urlImageSelo],
  ['the video of a rating', thumbnailUrl => ProductRatingModel.fromJson({ thumbnailUrl }).thumbnailUrl],
  ['a product in a live sale', imagem => LiveOfferModel.fromDocument({ id: '7', fields: { imagem } }).image],
  ['a product at an exclusive price', imagem => PPLProductModel.fromDocument({ ppl: 'A', imagem }).image],
  [
    'the campaign after an order',
    imgBannerHotSite =>
      AppConfigModel.fromJson({ home: { bannerHotSite: { imgBannerHotSite } } }).home.bannerHotSite?.imgBannerHotSite,
  ],
  [
    'a live sale',
    async urlBannerHome => {
      sendDocument('live_vendas', { exibe: true, urlBannerHome })
      return (await fetchCurrentBroadcasts()).value?.[0]?.banner
    },
  ],
  [
    'the exclusive prices',
    async imgBanner => {
      // The dates lie far on both sides of today, so the result doesn't depend on the day of the
      // test.
      sendDocument('hotsite_ppl', { horaInicio: '2020-01-01', horaFinal: '2999-01-01', imgBanner })
      return (await fetchHotsitePPL()).value?.[0]?.banner
    },
  ],
])('the picture of %s is loaded over https, because the installed app loads no others', async (_, readPicture) => {
  // Some rows return the address itself and others a promise, and `await` accepts both.
  expect(await readPicture('http://fotos.example/a.jpg')).toBe('https://fotos.example/a.jpg')
})
