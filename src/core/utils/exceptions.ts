// The names are written out because the build shortens those of classes; they are part of the text form.

export class InvalidFormatException extends Error {
  override name = 'InvalidFormatException'
}

export class UnknownException extends Error {
  override name = 'UnknownException'
}

export class MaxSizeImageException extends Error {
  override name = 'MaxSizeImageException'
}
