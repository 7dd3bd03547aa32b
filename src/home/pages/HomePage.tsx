import { AppBarKVO } from '#/home/components/AppBarKVO'
import { Menu } from '#/home/components/Menu'

export function HomePage(_: { isStart?: boolean }) {
  return (
    <>
      <AppBarKVO />
      <main />
      <Menu />
    </>
  )
}
