/** The promotion's page, as the app's own server hands it on: without the site's frame, and telling which links are tapped. */
export const promotionAddress = '/services/promotion'
