// `String(error)` begins with the `name`. It must be written as a text, because the build shortens the names of classes.

export class InvalidFormatException extends Error {
  override name = 'InvalidFormatException'
}

export class UnknownException extends Error {
  override name = 'UnknownException'
}

export class MaxSizeImageException extends Error {
  override name = 'MaxSizeImageException'
}
