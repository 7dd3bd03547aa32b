/*
 * Asks the customer to update a web view that is too old for the app. The native shell checks its version too, but some
 * manufacturers number their web views differently, so that an old one seems new. `main.tsx` imports this file first, because
 * an old web view may fail in any other.
 */
if (!URL.canParse) location.replace('/old-web-view.html')

export {}
