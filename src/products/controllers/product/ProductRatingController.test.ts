/*
 * Tests how ratings and purchases are loaded in pages, how a failure or a change of filter affects
 * the pages, and what the store's settings and video check yield. The controller keeps the next
 * page between calls, so the calls in a test build on each other, and each test gets a new
 * controller.
 */
import { beforeEach, expect, test } from 'vitest'
import { sandbox } from '#sandbox/index'
import { resetAppAndCollectNotices, signIn } from './fixtures'
import { ProductRatingController } from './ProductRatingController'

const tape = 1021 // 1,200 ratings

let ratings: ProductRatingController

beforeEach(() => {
  resetAppAndCollectNotices()
  ratings = new ProductRatingController()
})

test('ratings are loaded page by page; a page that failed is loaded again', async () => {
  await ratings.getProductRatings(tape, 5)
  sandbox.drop('')
  await ratings.getProductRatings(tape, 5)
  // The failed call leaves the next page at 2; 1,200 ratings in pages of 5 make 240.
  expect(ratings).toMatchObject({
    failure: { reason: 'offline' },
    isLoading: false,
    productRatingsPage: 2,
    productRatingsTotalPages: 240,
  })
  sandbox.heal()
  // The first call sets isLoading at once, so the second does nothing: only page 2 is added, which
  // makes 10 ratings, not 15.
  await Promise.all([ratings.getProductRatings(tape, 5), ratings.getProductRatings(tape, 5)])
  expect(ratings).toMatchObject({ failure: undefined, productRatingsPage: 3 })
  expect(ratings.productRatings).toHaveLength(10)
})

test('another filter starts at the first page, and ignores the late answer for the old filter', async () => {
  const release = sandbox.hold('filtro=T')
  const oldLoad = ratings.getProductRatings(tape, 5, 'T')
  // A new filter loads even while the old request is pending.
  await ratings.getProductRatings(tape, 5, 'V')
  await release()
  await oldLoad
  expect(ratings).toMatchObject({ filter: 'V', productRatingsPage: 2, isLoading: false })
  expect(ratings.productRatings?.map(rating => !!rating.urlVideo)).toEqual([true, true, true, true, true])
})

test('the purchases of a customer are loaded page by page', async () => {
  signIn({ codCliente: 1002 })
  await ratings.getMyRatings()
  await ratings.getMyRatings()
  await ratings.getMyRatings()
  expect([ratings.toReview.length, ratings.reviewed.length]).toEqual([10, 4])
})

test('a link counts as a video only if the store finds one there', async () => {
  const link = 'https://www.youtube.com/watch?list=a&v=torvale0001'
  expect(await ratings.verifyYoutubeVideo(link)).toBe(true)
  expect(await ratings.verifyYoutubeVideo('https://torvale.com')).toBe(false)
  // A failed check counts as no video, even for the link accepted above.
  sandbox.drop('/video')
  expect(await ratings.verifyYoutubeVideo(link)).toBe(false)
})

test('the store tells how long a review must be, and how many points it earns', async () => {
  await ratings.getConfig()
  expect(ratings).toMatchObject({ minReviewLength: 30, textReviewPoints: 50, videoReviewPoints: 200 })
})
