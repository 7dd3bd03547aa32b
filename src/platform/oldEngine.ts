// Some makers number their web view in a way of their own, and the shell takes an old one for new. Imported first: what comes
// next may fail there.
if (!URL.canParse) location.replace('/old-web-view.html')

export {}
