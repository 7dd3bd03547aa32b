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

/** A drawing until it is tapped: then a YouTube video plays in the page, any other film outside. */
export function VideoPlayer({ address, title, isLooped }: Props) {
  const [isPlaying, setPlaying] = useState(false)
  const id = findYoutubeId(address)
  if (id && isPlaying) return <YoutubePlayer id={id} title={title} isLooped={isLooped} />

  const play = () => {
    if (!id) launchUrl(address)
    // inside an iPhone app YouTube plays none
    else if (isNativeApp && !isAndroid) launchUrl(`https://www.youtube.com/watch?v=${id}`)
    else setPlaying(true)
  }
  return (
    <button type="button" className={`${styles.film} ${styles.drawing}`} onClick={play}>
      <CirclePlay size={56} strokeWidth={1.5} aria-hidden />
      {title}
    </button>
  )
}

/** It pauses while another page lies over it. */
function YoutubePlayer({ id, title, isLooped }: { id: string; title: string; isLooped?: boolean }) {
  const frame = useRef<HTMLIFrameElement>(null)
  const page = usePageId()
  const isCovered = useSyncExternalStore(stack.addListener, () => stack.top?.id !== page)

  useEffect(() => {
    const order = { event: 'command', func: 'pauseVideo', args: '' }
    if (isCovered) frame.current?.contentWindow?.postMessage(JSON.stringify(order), host)
  }, [isCovered])

  const options = new URLSearchParams({
    playsinline: '1',
    rel: '0',
    enablejsapi: '1',
    origin: location.origin,
    autoplay: '1',
    // a single video is looped as a list of itself
    ...(isLooped ? { loop: '1', playlist: id } : {}),
  })
  return (
    <iframe
      ref={frame}
      className={styles.film}
      title={title}
      src={`${host}/embed/${id}?${options}`}
      allow="autoplay; encrypted-media; fullscreen"
      referrerPolicy="strict-origin-when-cross-origin"
    />
  )
}

/** Sets no cookies before the video plays. */
const host = 'https://www.youtube-nocookie.com'

/** The video that an address names, or that the text itself is; none when it is no YouTube video. */
export function findYoutubeId(address: string) {
  const text = address.trim()
  if (/^[\w-]{11}$/.test(text)) return text
  if (!URL.canParse(text)) return
  const { hostname, pathname, searchParams } = new URL(text)
  const site = /(?:^|\.)(youtu\.be|youtube\.com|youtube-nocookie\.com)$/.exec(hostname)?.[1]
  if (!site) return
  const [, id] = /^\/(?:(?:embed|shorts|live|v)\/)?([\w-]{11})\/?$/.exec(pathname) ?? []
  const named = searchParams.get('v') ?? id
  return named && /^[\w-]{11}$/.test(named) ? named : undefined
}
