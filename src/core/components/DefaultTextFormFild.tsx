import { type MaskitoOptions, maskitoTransform } from '@maskito/core'
import { useMaskito } from '@maskito/react'
import { Eye, EyeOff } from 'lucide-react'
import {
  type InputHTMLAttributes,
  type KeyboardEvent,
  type ReactNode,
  type Ref,
  useCallback,
  useId,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import { focusFirstInvalidField } from '#/core/functions/focusFirstInvalidField'
import { FieldFrame } from './FieldFrame'
import { IconButton } from './IconButton'

type Input = HTMLInputElement | HTMLTextAreaElement

type Props = Pick<
  InputHTMLAttributes<Input>,
  'autoComplete' | 'autoFocus' | 'disabled' | 'enterKeyHint' | 'inputMode' | 'maxLength' | 'name' | 'onBlur' | 'onFocus'
> & {
  ref?: Ref<Input>
  label: string
  value: string
  onChange: (text: string) => void
  /** Stands in the empty field and keeps the label up. */
  hint?: string
  /** Gives a message, or nothing for a good text. It shows once something was typed or the form was sent. */
  validator?: (text: string) => string | null | undefined
  /** A fault that someone else found, such as the service. */
  error?: string | null
  /** Keep it outside the component: a new object makes a new mask. */
  mask?: MaskitoOptions
  /** Hides the text behind an eye. */
  isPassword?: boolean
  maxLines?: number
  /** On Enter, where no form is sent. */
  onEditingComplete?: () => void
  /** At the right end, such as an `IconButton`. */
  suffix?: ReactNode
}

/**
 * The outlined text field. In a `<form>` it keeps the form from being sent while its validator objects:
 * every message shows then and the first faulty field gets the focus. `form.requestSubmit()` and
 * `form.checkValidity()` do the same from code.
 */
export function DefaultTextFormFild({
  ref,
  label,
  value,
  onChange,
  hint,
  validator,
  error,
  mask,
  isPassword = false,
  maxLines = 1,
  onEditingComplete,
  suffix,
  ...rest
}: Props) {
  const id = useId()
  const input = useRef<Input>(null)
  const maskRef = useMaskito({ options: mask })
  const [hasInteracted, setInteracted] = useState(false)
  const [isHidden, setHidden] = useState(isPassword)
  /** A keyboard that still puts a word together repeats it when the text changes under it: the mask waits. */
  const [isComposing, setComposing] = useState(false)

  const text = mask && !isComposing ? maskitoTransform(value, mask) : value
  const fault = validator?.(text) || ''
  const message = error || (hasInteracted && fault)

  useLayoutEffect(() => input.current?.setCustomValidity(fault), [fault])

  // the browser itself heeds `autofocus` only in a new document or dialog
  useLayoutEffect(() => {
    if (rest.autoFocus) input.current?.focus()
  }, [rest.autoFocus])

  const setInput = useCallback(
    (element: Input | null) => {
      input.current = element
      maskRef(element)
      if (typeof ref === 'function') ref(element)
      else if (ref) ref.current = element
    },
    [maskRef, ref],
  )

  const common = {
    ...rest,
    id,
    ref: setInput,
    value: text,
    placeholder: hint,
    // a password is a text like any other once it is shown
    ...((isPassword || rest.inputMode === 'email') && { autoCapitalize: 'none', autoCorrect: 'off' }),
    'aria-invalid': !!message,
    'aria-describedby': message ? `${id}-message` : undefined,
    onInput: ({ currentTarget: { value }, nativeEvent }: { currentTarget: Input; nativeEvent: Event }) => {
      const { isComposing } = nativeEvent as InputEvent
      setInteracted(true)
      setComposing(isComposing)
      // what the browser fills in comes here before the mask has seen it
      onChange(mask && !isComposing ? maskitoTransform(value, mask) : value)
    },
    onInvalid: (event: { currentTarget: Input; preventDefault: () => void }) => {
      setInteracted(true)
      focusFirstInvalidField(event)
    },
  }

  return (
    <FieldFrame
      id={id}
      label={label}
      isLabelUp={!!text || !!hint}
      message={message || null}
      counter={rest.maxLength ? `${text.length}/${rest.maxLength}` : undefined}
      disabled={rest.disabled}
      suffix={
        isPassword ? (
          <IconButton label={isHidden ? 'Mostrar senha' : 'Ocultar senha'} onClick={() => setHidden(!isHidden)}>
            {isHidden ? <Eye size={22} /> : <EyeOff size={22} />}
          </IconButton>
        ) : (
          suffix
        )
      }
    >
      {maxLines > 1 ? (
        <textarea {...common} rows={maxLines} />
      ) : (
        <input
          {...common}
          type={isHidden ? 'password' : 'text'}
          onKeyDown={event => {
            if (event.key !== 'Enter') return
            if (rest.enterKeyHint === 'next') focusNextField(event)
            if (!event.nativeEvent.isComposing) onEditingComplete?.()
          }}
        />
      )}
    </FieldFrame>
  )
}

/** `enterKeyHint` only names the key: left to itself it sends the form as soon as nothing required is missing. */
function focusNextField(event: KeyboardEvent<HTMLInputElement>) {
  const field = event.currentTarget
  const fields = [...(field.form?.elements ?? [])] as (Input | HTMLSelectElement)[]
  // a choice that is still loading isn't passed over
  const next = fields
    .slice(fields.indexOf(field) + 1)
    .find(other => other.matches('select, :is([type="text"], [type="password"], textarea):not(:disabled)'))
  if (!next) return
  event.preventDefault()
  if (next.disabled) field.blur()
  else next.focus()
}
