/*
 * Lays out the affiliate terms in a fixed reading order, from the preamble to the numbered
 * clauses, with the texts themselves as keys.
 */
import { clauses, declaration, opening, preamble, recitals } from './affiliateTerms'
import styles from './TermAffiliatesTextWidget.module.css'

/**
 * The declaration has to stay below the recitals, because recital b) refers to the text below it.
 * Texts side by side must differ, or their keys would collide.
 */
export const TermAffiliatesTextWidget = () => (
  <article className={styles.terms}>
    <h2>Termos de Uso</h2>
    <p>{preamble}</p>
    <div>
      {recitals.map(recital => (
        <p key={recital}>{recital}</p>
      ))}
    </div>
    <p className={styles.declaration}>{declaration}</p>
    <p>{opening}</p>
    {clauses.map(({ heading, paragraphs }) => (
      <section key={heading}>
        <h3>{heading}</h3>
        {paragraphs.map(paragraph =>
          typeof paragraph === 'string' ? (
            <p key={paragraph}>{paragraph}</p>
          ) : (
            <div key={paragraph[0]} className={styles.inner}>
              {paragraph.map(item => (
                <p key={item}>{item}</p>
              ))}
            </div>
          ),
        )}
      </section>
    ))}
  </article>
)
