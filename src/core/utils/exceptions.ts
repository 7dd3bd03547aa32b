// The names are also written as texts, because the build shortens the names of classes, and `String(error)` contains them.

export class InvalidFormatException extends Error {
  override name = 'InvalidFormatException'
}

export class UnknownException extends Error {
  override name = 'UnknownException'
}

export class MaxSizeImageException extends Error {
  override name = 'MaxSizeImageException'
}
