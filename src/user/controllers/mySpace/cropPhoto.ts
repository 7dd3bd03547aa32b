/** The largest width and height of a profile photo, in pixels. */
const maxSide = 1000

/** Returns a square part of the picture as a small JPEG, without hidden data such as the place where it was taken. */
export async function cropPhoto(address: string, { x, y, width }: { x: number; y: number; width: number }) {
  const picture = new Image()
  picture.src = address
  await picture.decode()
  const canvas = document.createElement('canvas')
  const side = Math.min(Math.round(width), maxSide)
  canvas.width = side
  canvas.height = side
  const context = canvas.getContext('2d')!
  // a JPEG has no transparency: without this, transparent parts would become black
  context.fillStyle = '#fff'
  context.fillRect(0, 0, side, side)
  // scales the chosen square of the picture to the whole canvas
  context.drawImage(picture, x, y, width, width, 0, 0, side, side)
  const photo = await new Promise<Blob | null>(resolve => canvas.toBlob(resolve, 'image/jpeg', 0.5))
  if (!photo) throw new Error('No photo was drawn')
  return new File([photo], 'foto.jpg')
}
