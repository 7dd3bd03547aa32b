import { CirclePlay } from 'lucide-react'
import { useEffect, useRef, useState, useSyncExternalStore } from 'react'
import { isAndroid } from '#/core/settings'
import { launchUrl } from '#/platform/launchUrl'
import { isNativeApp } from '#/platform/shell'
import { usePageId } from '#/routes/PageStack'
import { stack } from '#/routes/stack'
import styles from './VideoPlayer.module.css'

type Props = {
  address: string
  title: string
  isLooped?: boolean
}

/** A button that plays a video. A video from YouTube plays inside the page, any other one outside the app. */
export function VideoPlayer({ address, title, isLooped }: Props) {
  const [isPlaying, setPlaying] = useState(false)
  const youtubeId = findYoutubeId(address)
  if (youtubeId && isPlaying) return <YoutubePlayer id={youtubeId} title={title} isLooped={isLooped} />

  const playVideo = () => {
    if (!youtubeId) launchUrl(address)
    // YouTube doesn't play videos inside an iPhone app
    else if (isNativeApp && !isAndroid) launchUrl(`https://www.youtube.com/watch?v=${youtubeId}`)
    else setPlaying(true)
  }
  return (
    <button type="button" className={`${styles.film} ${styles.drawing}`} onClick={playVideo}>
      <CirclePlay size={56} strokeWidth={1.5} aria-hidden />
      {title}
    </button>
  )
}

/** Plays a YouTube video, and pauses it when another page covers the page with the video. */
function YoutubePlayer({ id, title, isLooped }: { id: string; title: string; isLooped?: boolean }) {
  const frame = useRef<HTMLIFrameElement>(null)
  const pageId = usePageId()
  const isCovered = useSyncExternalStore(stack.addListener, () => stack.top?.id !== pageId)

  useEffect(() => {
    const command = { event: 'command', func: 'pauseVideo', args: '' }
    if (isCovered) frame.current?.contentWindow?.postMessage(JSON.stringify(command), youtubeHost)
  }, [isCovered])

  const options = new URLSearchParams({
    playsinline: '1',
    rel: '0',
    enablejsapi: '1',
    origin: location.origin,
    autoplay: '1',
    // hides the full-screen button in the installed Android app, where it does nothing
    ...(isNativeApp && isAndroid ? { fs: '0' } : {}),
    // YouTube repeats a single video only as a playlist of itself
    ...(isLooped ? { loop: '1', playlist: id } : {}),
  })
  return (
    <iframe
      ref={frame}
      className={styles.film}
      title={title}
      src={`${youtubeHost}/embed/${id}?${options}`}
      allow="autoplay; encrypted-media; fullscreen"
      referrerPolicy="strict-origin-when-cross-origin"
    />
  )
}

/** YouTube's address for embedded videos, which sets no cookies before the video plays. */
const youtubeHost = 'https://www.youtube-nocookie.com'

/** Returns the id of a YouTube video. The address may also be the id itself. Returns undefined for a video on another site. */
export function findYoutubeId(address: string) {
  const text = address.trim()
  if (isYoutubeId(text)) return text
  if (!URL.canParse(text)) return undefined
  const { hostname, pathname, searchParams } = new URL(text)
  const isOnYoutube = /(?:^|\.)(youtu\.be|youtube\.com|youtube-nocookie\.com)$/.test(hostname)
  if (!isOnYoutube) return undefined
  const idInQuery = searchParams.get('v') // "/watch?v=a-B_c0123de"
  const idInPath = pathname.replace(/^\/(embed\/|shorts\/|live\/|v\/)?/, '').replace(/\/$/, '') // "/embed/a-B_c0123de"
  const id = idInQuery ?? idInPath
  return isYoutubeId(id) ? id : undefined
}

const isYoutubeId = (text: string) => /^[\w-]{11}$/.test(text)
