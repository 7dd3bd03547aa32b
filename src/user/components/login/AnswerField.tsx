import { type ComponentProps, useEffect, useRef } from 'react'
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import type { StepProps } from './Step'

type Props = Omit<ComponentProps<typeof DefaultTextFormFild>, 'ref' | 'error'> & StepProps

/** The one field of a step. What the service found wrong shows under it until the text is mended. */
export function AnswerField({ controller, onChange, ...rest }: Props) {
  const field = useRef<HTMLInputElement>(null)
  const { fault } = controller

  useEffect(() => {
    if (fault) field.current?.focus()
  }, [fault])

  return (
    <DefaultTextFormFild
      {...rest}
      ref={field}
      error={fault}
      onChange={text => {
        controller.forgetFault()
        onChange(text)
      }}
    />
  )
}
