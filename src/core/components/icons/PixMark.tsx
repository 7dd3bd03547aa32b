/** The logo of PIX, the instant payment: two arrows in a diamond. It has the colour of the text around it. */
export const PixMark = ({ size = 20 }: { size?: number }) => (
  <svg
    width={size}
    height={size}
    viewBox="0 0 24 24"
    fill="none"
    stroke="currentColor"
    strokeWidth="2"
    strokeLinecap="round"
    strokeLinejoin="round"
    aria-hidden="true"
  >
    <path d="M12 2.5 21.5 12 12 21.5 2.5 12Z" />
    <path d="m7.5 7.5 4.5 4.2 4.5-4.2M7.5 16.5l4.5-4.2 4.5 4.2" />
  </svg>
)
