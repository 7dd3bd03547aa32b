import { type ComponentType, useEffect, useState } from 'react'
import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'
import { ErrorBoundary } from '#/routes/ErrorBoundary'
import styles from './LazyBlock.module.css'

type Block = ComponentType<{ controller: ProductDetailController }>

/** Each block has its own script. Until that is loaded, an empty space keeps its place. `height` is about the block's height. */
const blocks = {
  AffiliateSharing: { height: 56, load: () => import('./more/AffiliateSharing').then(m => m.AffiliateSharing) },
  FinancingCard: { height: 48, load: () => import('./more/FinancingCard').then(m => m.FinancingCard) },
  FreightSimulation: { height: 150, load: () => import('./more/FreightSimulation').then(m => m.FreightSimulation) },
  OutOfLineBlock: { height: 620, load: () => import('./more/OutOfLineBlock').then(m => m.OutOfLineBlock) },
  OutOfStockBlock: { height: 960, load: () => import('./more/OutOfStockBlock').then(m => m.OutOfStockBlock) },
  ProductUnavailable: { height: 600, load: () => import('./more/ProductUnavailable').then(m => m.ProductUnavailable) },
  RatingsSection: { height: 300, load: () => import('./more/RatingsSection').then(m => m.RatingsSection) },
  SpecialistContact: { height: 150, load: () => import('./more/SpecialistContact').then(m => m.SpecialistContact) },
} satisfies Record<string, { height: number; load: () => Promise<Block> }>

type Name = keyof typeof blocks

const loadedBlocks = new Map<Name, Block>()

type Props = {
  name: Name
  controller: ProductDetailController
}

/** A part of the product page with its own script. If the script can't be loaded, the customer can still buy the product. */
export function LazyBlock(props: Props) {
  // when `name` changes, the new `key` makes the loading start again
  return <LoadingBlock key={props.name} {...props} />
}

function LoadingBlock({ name, controller }: Props) {
  const [state, setState] = useState<'waiting' | 'failed' | 'ready'>('waiting')
  const Block = loadedBlocks.get(name)

  useEffect(() => {
    if (state !== 'waiting' || loadedBlocks.has(name)) return
    return scheduleWhenIdle(() =>
      blocks[name].load().then(
        block => {
          loadedBlocks.set(name, block)
          setState('ready')
        },
        () => setState('failed'),
      ),
    )
  }, [state, name])

  if (Block) {
    return (
      <ErrorBoundary fallback={retry => <LoadFailure onRetry={retry} />}>
        <Block controller={controller} />
      </ErrorBoundary>
    )
  }
  if (state === 'failed') return <LoadFailure onRetry={() => setState('waiting')} />
  return <div aria-hidden style={{ height: blocks[name].height }} />
}

const LoadFailure = ({ onRetry }: { onRetry: () => void }) => (
  <p className={styles.failure}>
    Não foi possível carregar esta parte.
    <button type="button" onClick={onRetry}>
      Tentar novamente
    </button>
  </p>
)

/** Calls `run` when the phone is idle, at the latest after 1.5 seconds. Returns a function that cancels this. */
function scheduleWhenIdle(run: () => unknown) {
  if (!globalThis.requestIdleCallback) {
    const timer = setTimeout(run, 200)
    return () => clearTimeout(timer)
  }
  const callbackId = requestIdleCallback(run, { timeout: 1500 })
  return () => cancelIdleCallback(callbackId)
}
