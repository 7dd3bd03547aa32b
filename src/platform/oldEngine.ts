/*
 * A web view without `URL.canParse` is too old for the app: asks the customer to update it. The native shell checks the version
 * too, but some manufacturers number their web views differently, so that an old one seems new. `main.tsx` imports this file
 * first, because an old web view may fail in any other.
 */
if (!URL.canParse) location.replace('/old-web-view.html')

export {}
