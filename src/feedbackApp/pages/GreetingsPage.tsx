import { useEffect, useState } from 'react'
import { scope } from '#/appConfig/scope'
import { TopBar } from '#/core/components/TopBar'
import { Tab } from '#/routes/NavigatorStateKVO'
import { useBackHandler } from '#/routes/useBackHandler'
import styles from './GreetingsPage.module.css'

/** Each line is written letter by letter, one after the other; then comes the button. */
const lines = [
  { text: 'Muito', milliseconds: 600 },
  { text: 'obrigado', milliseconds: 600 },
  { text: 'pela sua opinião!', milliseconds: 800 },
]
const buttonDelay = 2000
const fadeDuration = 600

/** Thanks for an opinion. The only way on is its button. */
export function GreetingsPage() {
  const [isReady, setReady] = useState(false)
  useBackHandler(() => true)
  useEffect(() => {
    const timer = setTimeout(() => setReady(true), buttonDelay + fadeDuration)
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
          {lines.map(({ text, milliseconds }, position) => (
            <Letters key={text} text={text} milliseconds={milliseconds} wait={getLineDelay(position)} />
          ))}
        </p>
        <button
          type="button"
          className={styles.button}
          style={{ animationDelay: `${buttonDelay}ms` }}
          disabled={!isReady}
          onClick={() => void scope.navigatorState.changeTab(Tab.home, 'HomePage', {}, { force: true })}
        >
          Continuar comprando
        </button>
      </main>
    </>
  )
}

const Letters = ({ text, milliseconds, wait }: { text: string; milliseconds: number; wait: number }) => (
  <span className={styles.line} aria-hidden>
    {[...text].map((letter, position) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: a letter is its place
      <span key={position} style={{ animationDelay: `${wait + ((position + 1) * milliseconds) / text.length}ms` }}>
        {letter}
      </span>
    ))}
  </span>
)

const getLineDelay = (position: number) => lines.slice(0, position).reduce((sum, { milliseconds }) => sum + milliseconds, 0)
