/*
 * Lets a customer read the terms and agree to them in two steps, a checkbox and a button. The page
 * saves nothing itself: it closes with a result, and `PrizeDrawPage` saves the acceptance.
 * Customers who have accepted before see a confirmation instead of the two controls.
 */
import { CircleCheck } from 'lucide-react'
import { useState } from 'react'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { CheckRow } from '#/core/components/CheckRow'
import { TopBar } from '#/core/components/TopBar'
import { useHasBeenNearScreen } from '#/core/components/useHasBeenNearScreen'
import { Environment } from '#/core/settings'
import { regulation } from '#/prizeDraw/regulation'
import { usePageId } from '#/routes/PageStack'
import { closePage } from '#/routes/stack'
import styles from './TermAcceptedPrizeDrawPage.module.css'

/** Shows the terms of the promotion. Customers can accept them only after they have scrolled to the end. */
export function TermAcceptedPrizeDrawPage({ isAccepted }: { isAccepted: boolean }) {
  const page = usePageId()
  // `end` belongs to the empty element behind the last section, so it comes near the screen only
  // when the text has been scrolled through.
  const [end, hasReachedEnd] = useHasBeenNearScreen<HTMLDivElement>(0)
  const [isAgreed, setAgreed] = useState(false)

  // The second argument of `closePage` becomes the result of `push` in
  // `openTermsAndSaveAcceptance`.
  function closeAsAccepted() {
    const hasAccepted = true
    closePage(page, hasAccepted)
  }

  // The disabled `fieldset` locks the checkbox until the end is reached, so the button needs to
  // check only `isAgreed`. Titles serve as keys and must differ from each other, as must the
  // paragraphs within one section.
  return (
    <>
      <TopBar title="Meus Números da Sorte" />
      <main className={styles.page}>
        <article className={styles.text}>
          <h2>Termos e Condições da Promoção ”{Environment.campaignName.toUpperCase()}”</h2>
          {regulation.map(({ title, paragraphs }) => (
            <section key={title}>
              <h3>{title}</h3>
              {paragraphs.map(paragraph => (
                <p key={paragraph}>{paragraph}</p>
              ))}
            </section>
          ))}
          <div ref={end} className={styles.end} />
        </article>
      </main>
      <footer className={styles.foot}>
        {isAccepted ? (
          <p className={styles.accepted}>
            <CircleCheck size={20} aria-hidden />
            Você já aceitou os termos e condições e já está participando da promoção “{Environment.campaignName}”
          </p>
        ) : (
          <>
            <fieldset disabled={!hasReachedEnd}>
              <CheckRow isChecked={isAgreed} onChange={setAgreed}>
                Aceito os termos e Condições
              </CheckRow>
              {!hasReachedEnd && <small>Leia os termos até o fim para aceitar.</small>}
            </fieldset>
            <ButtonBackgroundColorWidget disabled={!isAgreed} onClick={closeAsAccepted}>
              CONFIRMAR
            </ButtonBackgroundColorWidget>
          </>
        )}
      </footer>
    </>
  )
}
