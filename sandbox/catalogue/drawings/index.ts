import { handTools } from './handTools'
import { machines } from './machines'
import type { Drawing } from './pen'
import { powerTools } from './powerTools'
import { workshop } from './workshop'

const all = { ...powerTools, ...machines, ...handTools, ...workshop }

/** The kinds of products that have a drawing. */
export type DrawingKind = keyof typeof all

export const drawings: Record<DrawingKind, Drawing> = all
