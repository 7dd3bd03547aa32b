/** The picture above an invitation to sign in: an identity card with a padlock. */
export function SignInPicture() {
  // Shapes are painted in order, so later ones cover earlier ones: the shadow comes first, then
  // the card, and the padlock last. The card ends at x = 56 + 88 = 144 and the padlock's body
  // starts at 133, so it overlaps the card's edge by 11 units. Moving the padlock up in the list
  // would hide that part behind the card. The colours are CSS variables, so the picture follows
  // the theme, and `aria-hidden` keeps it from screen readers.
  return (
    <svg width="200" height="150" viewBox="0 0 200 150" fill="none" aria-hidden="true">
      <ellipse cx="100" cy="138" rx="84" ry="8" fill="var(--border)" opacity="0.6" />
      <rect x="56" y="10" width="88" height="126" rx="14" fill="var(--card)" stroke="var(--border)" strokeWidth="3" />
      <path d="M56 24a14 14 0 0 1 14-14h60a14 14 0 0 1 14 14v20H56Z" fill="var(--primary)" />
      <circle cx="100" cy="46" r="20" fill="var(--card)" stroke="var(--primary)" strokeWidth="3" />
      <circle cx="100" cy="41" r="6.5" fill="var(--primary)" />
      <path d="M88 57a12.5 11 0 0 1 24 0 20 20 0 0 1-24 0Z" fill="var(--primary)" />
      <rect x="70" y="78" width="60" height="12" rx="6" fill="var(--border)" />
      <rect x="70" y="97" width="60" height="12" rx="6" fill="var(--border)" />
      <rect x="70" y="116" width="36" height="10" rx="5" fill="var(--primary)" opacity="0.35" />
      <path d="M30 128 44 92" stroke="var(--text-soft)" strokeWidth="5" strokeLinecap="round" />
      <path d="M36 92a13 13 0 0 1 4-20l3 9 7 1 5-6a13 13 0 0 1-8 18Z" fill="var(--text-soft)" />
      <rect x="133" y="102" width="34" height="27" rx="6" fill="var(--primary)" />
      <path d="M141 102v-6a9 9 0 0 1 18 0v6" stroke="var(--primary)" strokeWidth="4.5" />
      <circle cx="150" cy="114" r="3.5" fill="var(--on-primary)" />
      <path d="M150 115v6" stroke="var(--on-primary)" strokeWidth="3" strokeLinecap="round" />
    </svg>
  )
}
