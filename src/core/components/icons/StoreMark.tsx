/** The store's logo: a hexagonal nut with a T in its hole. It has the colour of the text around it. */
export function StoreMark({ size = 32 }: { size?: number }) {
  return (
    <svg width={size} height={size} viewBox="0 0 32 32" role="img" aria-label="Torvale">
      <path
        fill="currentColor"
        fillRule="evenodd"
        d="M10.2 3h11.6a2 2 0 0 1 1.7 1l5.8 10a4 4 0 0 1 0 4l-5.8 10a2 2 0 0 1-1.7 1H10.2a2 2 0 0 1-1.7-1L2.7 18a4 4 0 0 1 0-4l5.8-10a2 2 0 0 1 1.7-1ZM9 10v4h5v9h4v-9h5v-4Z"
      />
    </svg>
  )
}
