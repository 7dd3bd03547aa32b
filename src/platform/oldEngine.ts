/*
 * Asks the customer to update a web view that is too old for the app. `main.tsx` imports this file first, because an old web view
 * may fail in any other file. The native shell checks the version too, but some manufacturers give old web views a high number.
 */
if (!URL.canParse) location.replace('/old-web-view.html')

export {}
