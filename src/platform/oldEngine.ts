/*
 * Asks the customer to update a web view that is too old for the app: old ones lack `URL.canParse`. `main.tsx` imports this file
 * first, because an old web view may fail in any other file. The native shell checks the web view's version number too, but some
 * manufacturers give old web views a high one.
 */
if (!URL.canParse) location.replace('/old-web-view.html')

export {}
