import { Hono } from 'hono'

// Finds the customer in the same way as the app's `videoRoom.ts`: over a BroadcastChannel, as both are pages of one browser.
const script = `
  const me = crypto.randomUUID(), drawing = document.querySelector('canvas'), pen = drawing.getContext('2d')
  setInterval(() => {
    pen.fillStyle = '#015dca'; pen.fillRect(0, 0, 360, 640)
    pen.fillStyle = '#fff'; pen.font = '28px sans-serif'; pen.fillText('Renata Lobo', 100, 300)
    pen.fillText(new Date().toLocaleTimeString(), 120, 340)
  }, 100)
  const picture = drawing.captureStream(10)
  const channel = new BroadcastChannel('video-' + new URLSearchParams(location.search).get('sala'))
  let connection
  const connect = other => {
    connection?.close()
    const next = connection = new RTCPeerConnection()
    picture.getTracks().forEach(track => next.addTrack(track, picture))
    next.ontrack = ({ streams }) => { document.querySelector('video').srcObject = streams[0] }
    next.onicegatheringstatechange = () => {
      const { type, sdp } = next.localDescription
      if (next.iceGatheringState === 'complete') channel.postMessage({ type, from: me, to: other, sdp })
    }
    return next
  }
  channel.onmessage = async ({ data: { type, from, to, sdp } }) => {
    if (type === 'leaving' || (to && to !== me)) return
    if (type === 'joined') return connect(from).setLocalDescription()
    if (type === 'answer') return connection.setRemoteDescription({ type, sdp })
    const next = connect(from)
    await next.setRemoteDescription({ type, sdp })
    await next.setLocalDescription()
  }
  channel.postMessage({ type: 'joined', from: me })`

/** The specialist's side of a video call. Open it in a second tab: /services/https/specialist.sandbox/?sala=<hashRoom> */
export const specialistRoom = new Hono().get('/', c =>
  c.html(
    `<!doctype html><title>Especialista</title><canvas width="360" height="640" hidden></canvas><video autoplay muted playsinline width="360"></video><script>${script}</script>`,
  ),
)
