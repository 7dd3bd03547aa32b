import { type ComponentProps, useEffect, useRef } from 'react'
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import type { StepProps } from './Step'

type Props = Omit<ComponentProps<typeof DefaultTextFormFild>, 'ref' | 'error'> & StepProps

/** For sign-in steps with a single text field. Shows `fieldError` until the customer changes the text. */
export function StepField({ controller, onChange, ...rest }: Props) {
  const field = useRef<HTMLInputElement>(null)
  const { fieldError } = controller

  useEffect(() => {
    if (fieldError) field.current?.focus()
  }, [fieldError])

  return (
    <DefaultTextFormFild
      {...rest}
      ref={field}
      error={fieldError}
      onChange={text => {
        controller.clearFieldError()
        onChange(text)
      }}
    />
  )
}
