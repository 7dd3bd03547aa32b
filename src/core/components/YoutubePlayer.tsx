import { CirclePlay } from 'lucide-react'
import { useEffect, useRef, useSyncExternalStore } from 'react'
import { isAndroid } from '#/core/settings'
import { launchUrl } from '#/platform/launchUrl'
import { isInShell } from '#/platform/shell'
import { usePageId } from '#/routes/PageStack'
import { stack } from '#/routes/stack'
import styles from './YoutubePlayer.module.css'

type Props = {
  /** From `youtubeId`. */
  id: string
  /** What it shows, for those who can't see it. */
  title: string
  isAutoplay?: boolean
  isLooped?: boolean
  hasControls?: boolean
}

/** A YouTube video in the page. Inside an iPhone app YouTube plays none: there it opens by itself. */
export const YoutubePlayer = (props: Props) => (isInShell && !isAndroid ? <VideoLink {...props} /> : <Player {...props} />)

const VideoLink = ({ id, title }: Props) => (
  <button
    type="button"
    className={`${styles.player} ${styles.link}`}
    onClick={() => launchUrl(`https://www.youtube.com/watch?v=${id}`)}
  >
    <CirclePlay size={56} strokeWidth={1.5} aria-hidden />
    {title}
  </button>
)

/** It pauses while another page lies over it. */
function Player({ id, title, isAutoplay = false, isLooped = false, hasControls = true }: Props) {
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
    autoplay: isAutoplay ? '1' : '0',
    controls: hasControls ? '1' : '0',
    // a single video is looped as a list of itself
    ...(isLooped ? { loop: '1', playlist: id } : {}),
  })
  return (
    <iframe
      ref={frame}
      className={styles.player}
      title={title}
      src={`${host}/embed/${id}?${options}`}
      loading="lazy"
      allow="autoplay; encrypted-media; fullscreen"
      referrerPolicy="strict-origin-when-cross-origin"
    />
  )
}

/** Sets no cookies before the video plays. */
const host = 'https://www.youtube-nocookie.com'

/** The video that an address names, or that the text itself is; none when it is no YouTube video. */
export function youtubeId(address: string) {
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
