/*
 * Shows a large search icon above the message with which the caller explains the empty result.
 */
import { SearchX } from 'lucide-react'
import { EmptyPage } from '#/core/components/EmptyPage'

export const AutoServiceResultsNotFound = ({ message }: { message: string }) => (
  <EmptyPage icon={<SearchX size={64} />} title={message} />
)
