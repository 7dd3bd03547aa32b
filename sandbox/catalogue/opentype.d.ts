// The package contains no types. These cover the parts that the pictures use.
declare module 'opentype.js' {
  interface Font {
    getAdvanceWidth(text: string, size: number): number
    getPath(text: string, x: number, y: number, size: number): { toPathData(decimals: number): string }
  }
  const opentype: { parse(file: ArrayBuffer): Font }
  export default opentype
}
