/*
 * Plays a short thank-you animation and then offers a button to the home. The timing comes from
 * `lines`: `getLineDelay` tells when a line starts, and `Letters` spreads its letters over the
 * line's own time. `buttonDelay` and the timer follow the same clock, so they must change together
 * with `lines`.
 */
import { useEffect, useState } from 'react'
import { scope } from '#/appConfig/scope'
import { TopBar } from '#/core/components/TopBar'
import { Tab } from '#/routes/NavigatorStateKVO'
import { useBackHandler } from '#/routes/useBackHandler'
import styles from './GreetingsPage.module.css'

/** Each line appears letter by letter, which takes its `milliseconds`. The button appears after the last line. */
const lines = [
  { text: 'Muito', milliseconds: 600 },
  { text: 'obrigado', milliseconds: 600 },
  { text: 'pela sua opinião!', milliseconds: 800 },
]
/**
 * In milliseconds, and equal to the sum of the lines: 600 + 600 + 800 = 2000. If a line gets
 * longer, raise this too, or the button comes before the text is complete.
 */
const buttonDelay = 2000
const fadeDuration = 600

/** Thanks the customer for the feedback. They can't go back: only the button leads on. */
export function GreetingsPage() {
  const [canContinue, setCanContinue] = useState(false)
  useBackHandler(() => true)
  useEffect(() => {
    // The button stays disabled for 2000 + 600 = 2600 ms, so it can't be pressed before it has had
    // time to fade in.
    const timer = setTimeout(() => setCanContinue(true), buttonDelay + fadeDuration)
    return () => clearTimeout(timer)
  }, [])
  return (
    <>
      <TopBar title="Avalie o App" onBack={null} />
      <main className={styles.page}>
        <svg className={styles.mark} viewBox="-4 -4 108 88" width="108" height="88" aria-hidden>
          <polyline points="0,50 40,80 100,0" />
        </svg>
        <p>
          <span className="sr-only">{lines.map(line => line.text).join(' ')}</span>
          {lines.map(({ text, milliseconds }, index) => (
            <Letters key={text} text={text} milliseconds={milliseconds} delay={getLineDelay(index)} />
          ))}
        </p>
        <button
          type="button"
          className={styles.button}
          style={{ animationDelay: `${buttonDelay}ms` }}
          disabled={!canContinue}
          onClick={() => void scope.navigatorState.changeTab(Tab.home, 'HomePage', {}, { force: true })}
        >
          Continuar comprando
        </button>
      </main>
    </>
  )
}

/**
 * The last letter gets the full time of its line. "Muito" has 5 letters in 600 ms, so they come at
 * 120, 240, 360, 480 and 600 ms. Screen readers skip these loose letters and get the whole
 * sentence from the hidden text instead.
 */
const Letters = ({ text, milliseconds, delay }: { text: string; milliseconds: number; delay: number }) => (
  <span className={styles.line} aria-hidden>
    {[...text].map((letter, index) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: the letters never change their order
      <span key={index} style={{ animationDelay: `${delay + ((index + 1) * milliseconds) / text.length}ms` }}>
        {letter}
      </span>
    ))}
  </span>
)

/**
 * Adds up the times of the lines before this one: 0, 600 and 1200 ms for the three lines.
 */
const getLineDelay = (index: number) => lines.slice(0, index).reduce((sum, { milliseconds }) => sum + milliseconds, 0)
