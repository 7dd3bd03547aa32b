/*
 * Draws one customer's rating and leaves out the title, text, video, city or state that it lacks.
 * The text goes through `RatingText`, which measures the drawn paragraph to decide whether it
 * needs a button for the rest.
 */
import { Play } from 'lucide-react'
import { useLayoutEffect, useRef, useState } from 'react'
import { launchUrl } from '#/platform/launchUrl'
import type { ProductRatingModel } from '#/products/models/ProductRatingModel'
import styles from './ProductRatingTile.module.css'
import { Stars } from './Stars'

export function ProductRatingTile({ rating }: { rating: ProductRatingModel }) {
  const { title, nota, avaliacao, urlVideo, thumbnailUrl, nomeAvaliador, cidade, uf } = rating
  // Scores are rounded up before they reach `Stars`: 3.5 becomes 4, so the tile shows four whole
  // stars and the label says "4.0", never a half star.
  return (
    <article className={styles.rating}>
      {title && <h3 className={styles.title}>{title}</h3>}
      <Stars score={Math.ceil(nota)} size={14} />
      {avaliacao && <RatingText text={avaliacao} />}
      {urlVideo && (
        <button type="button" className={styles.video} aria-label="Assistir ao vídeo" onClick={() => launchUrl(urlVideo)}>
          {thumbnailUrl && <img alt="" loading="lazy" src={thumbnailUrl} />}
          <Play size={28} aria-hidden />
        </button>
      )}
      <p className={styles.author}>
        {nomeAvaliador}
        {cidade && ` / ${cidade}`}
        {uf && ` - ${uf}`}
      </p>
    </article>
  )
}

/** Shows two lines of a text. "Ver mais" shows the rest. */
function RatingText({ text }: { text: string }) {
  const paragraph = useRef<HTMLParagraphElement>(null)
  const [isLong, setLong] = useState(false)
  const [isOpen, setOpen] = useState(false)

  // biome-ignore lint/correctness/useExhaustiveDependencies: a new text must be measured again
  useLayoutEffect(() => {
    // A layout effect runs before the browser paints, so the button doesn't pop in a moment later.
    // The paragraph is drawn unconditionally, so the ref is set by then.
    const { scrollHeight, clientHeight } = paragraph.current!
    // Both heights are rounded to whole pixels, so a difference of 1 doesn't count as hidden text:
    // 41 against 40 gives no button, 60 against 40 does.
    setLong(scrollHeight > clientHeight + 1)
  }, [text])

  return (
    <div className={styles.words}>
      <p ref={paragraph} data-open={isOpen}>
        {text}
      </p>
      {isLong && (
        <button type="button" aria-expanded={isOpen} onClick={() => setOpen(!isOpen)}>
          {isOpen ? 'Ver menos' : 'Ver mais'}
        </button>
      )}
    </div>
  )
}
