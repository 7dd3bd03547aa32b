/*
 * Tells the customer that the cart is empty, with a drawing made here and the layout of
 * `EmptyPage`.
 */
import { EmptyPage } from '#/core/components/EmptyPage'

export const CleanCart = () => (
  <EmptyPage
    icon={<EmptyCartPicture />}
    title="O seu carrinho está vazio"
    text="encontre os produtos que deseja adicionar no carrinho."
  />
)

/**
 * Hidden from screen readers, since the title and text already carry the message. Shapes are
 * painted in the order written, so the shadow has to stay first. The colours are CSS variables and
 * follow the page's theme. The round line caps set on the root turn the short dashes of the last
 * group into dots.
 */
const EmptyCartPicture = () => (
  <svg width="160" height="124" viewBox="0 0 160 124" fill="none" aria-hidden="true" strokeLinecap="round" strokeLinejoin="round">
    <ellipse cx="82" cy="115" rx="58" ry="6" fill="var(--border)" />
    <path d="M12 22h16l17 62h72" stroke="var(--text-soft)" strokeWidth="6" />
    <path d="M32 38h106l-14 46H45Z" fill="var(--card)" stroke="var(--primary)" strokeWidth="5" />
    <path d="M58 40l6 42M84 40v42M111 40l-7 42M38 60h94" stroke="var(--primary)" strokeWidth="2.5" opacity=".45" />
    <g fill="var(--card)" stroke="var(--text-soft)" strokeWidth="5">
      <circle cx="58" cy="104" r="8" />
      <circle cx="110" cy="104" r="8" />
    </g>
    <g stroke="var(--primary)" strokeWidth="4" strokeDasharray="1 8" opacity=".8">
      <path d="M70 26c2-10 24-10 26 0" />
      <path d="M84 4v8M62 9l4 6M106 9l-4 6" strokeDasharray="none" />
    </g>
  </svg>
)
