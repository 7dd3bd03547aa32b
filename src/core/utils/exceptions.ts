// `String(error)` begins with the error's `name`. Each class sets it to a fixed text, because the build shortens the names of the
// classes themselves.

export class InvalidFormatException extends Error {
  override name = 'InvalidFormatException'
}

export class UnknownException extends Error {
  override name = 'UnknownException'
}

export class MaxSizeImageException extends Error {
  override name = 'MaxSizeImageException'
}
