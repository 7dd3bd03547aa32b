/** Of each side, in pixels. */
const maxSide = 1000

/** A square of the picture at the address as a small JPEG, drawn anew: the original tells where it was taken. */
export async function cropPhoto(address: string, { x, y, width }: { x: number; y: number; width: number }) {
  const picture = new Image()
  picture.src = address
  await picture.decode()
  const canvas = document.createElement('canvas')
  const side = Math.min(Math.round(width), maxSide)
  canvas.width = side
  canvas.height = side
  const pen = canvas.getContext('2d')!
  // a JPEG would show black where the picture shows nothing
  pen.fillStyle = '#fff'
  pen.fillRect(0, 0, side, side)
  pen.drawImage(picture, x, y, width, width, 0, 0, side, side)
  const photo = await new Promise<Blob | null>(resolve => canvas.toBlob(resolve, 'image/jpeg', 0.5))
  if (!photo) throw new Error('No photo was drawn')
  return new File([photo], 'foto.jpg')
}
