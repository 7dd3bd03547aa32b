/*
 * Checks that the player starts as a button without an iframe, and which addresses yield a YouTube
 * id.
 */
import { render, screen } from '@testing-library/preact'
import { expect, test } from 'vitest'
import { findYoutubeId, VideoPlayer } from './VideoPlayer'

/**
 * Eleven characters, with a hyphen and an underscore to cover all that `isYoutubeId` allows.
 */
const id = 'a-B_c0123de'

test('nothing is loaded from YouTube before the customer taps the video', () => {
  const { container } = render(<VideoPlayer address={id} title="Ao vivo" />)
  // Needs no `expect`, because `getByRole` throws if the button is missing.
  screen.getByRole('button', { name: 'Ao vivo' })
  expect(container.querySelector('iframe')).toBeNull()
})

test.each([
  [id],
  [`https://www.youtube.com/watch?t=9&v=${id}&list=x`],
  [`https://youtu.be/${id}?si=abc`],
  [`https://m.youtube.com/shorts/${id}`],
  [`https://www.youtube.com/live/${id}?feature=share`],
  [` https://www.youtube-nocookie.com/embed/${id} `],
])('%s is a YouTube video', address => {
  expect(findYoutubeId(address)).toBe(id)
})

// `notyoutube.com` fails because no dot precedes the YouTube name, and the last id because it has
// twelve characters.
test.each([
  '',
  'youtube',
  'https://www.youtube.com/feed/history',
  `https://videos.example/watch?v=${id}`,
  `https://notyoutube.com/embed/${id}`,
  `https://youtu.be/${id}x`,
])('%j is not a YouTube video', address => {
  expect(findYoutubeId(address)).toBeUndefined()
})
