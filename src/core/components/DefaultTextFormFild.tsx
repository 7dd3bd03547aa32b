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
import { focusIfFirstInvalid } from '#/core/functions/focusIfFirstInvalid'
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
  /** Shown inside the empty field. Without a hint, the label itself stands inside the field until the field gets the focus. */
  hint?: string
  /** Returns a message if the text is invalid. It appears once the customer has typed something or tried to send the form. */
  validator?: (text: string) => string | null | undefined
  /** If true, the validator's message appears only after an attempt to send the form, and disappears with the next change. */
  isCheckedOnSubmit?: boolean
  /** A message that doesn't come from the validator, but for example from the service. It appears at once. */
  error?: string | null
  /** Must be the same object at each render, otherwise the mask is built again. `getFieldMask` returns such an object. */
  mask?: MaskitoOptions
  /** Hides the text, and adds a button that shows it. */
  isPassword?: boolean
  maxLines?: number
  /** Runs on Enter. For fields outside of a form. */
  onEditingComplete?: () => void
  /** Shown at the right end, for example an `IconButton`. */
  suffix?: ReactNode
}

/**
 * The outlined text field. While its validator returns a message, the `<form>` around it can't be sent: an attempt shows the
 * messages of all fields and moves the focus to the first invalid one. `form.checkValidity()` also shows the messages and moves
 * the focus, but never sends the form.
 */
export function DefaultTextFormFild(props: Props) {
  const {
    ref,
    label,
    value,
    onChange,
    hint,
    validator,
    isCheckedOnSubmit = false,
    error,
    mask,
    isPassword = false,
    maxLines = 1,
    onEditingComplete,
    suffix,
    ...rest
  } = props
  const id = useId()
  const input = useRef<Input>(null)
  const maskRef = useMaskito({ options: mask })
  const [hasInteracted, setInteracted] = useState(false)
  const [isHidden, setHidden] = useState(isPassword)
  /** True while the keyboard is composing a word. If the mask changed the text meanwhile, the word would be inserted twice. */
  const [isComposing, setComposing] = useState(false)

  const text = mask && !isComposing ? maskitoTransform(value, mask) : value
  const validatorMessage = validator?.(text) || ''
  const message = error || (hasInteracted && validatorMessage)

  useLayoutEffect(() => input.current?.setCustomValidity(validatorMessage), [validatorMessage])

  // browsers obey `autofocus` only in a new document or dialog, so this moves the focus itself
  useLayoutEffect(() => {
    if (rest.autoFocus) input.current?.focus()
  }, [rest.autoFocus])

  const setInputRefs = useCallback(
    (element: Input | null) => {
      input.current = element
      maskRef(element)
      if (typeof ref === 'function') ref(element)
      else if (ref) ref.current = element
    },
    [maskRef, ref],
  )

  const fieldProps = {
    ...rest,
    id,
    ref: setInputRefs,
    value: text,
    placeholder: hint,
    // otherwise the keyboard would correct e-mail addresses, and passwords while they are visible
    ...((isPassword || rest.inputMode === 'email') && { autoCapitalize: 'none', autoCorrect: 'off' }),
    'aria-invalid': !!message,
    'aria-describedby': message ? `${id}-message` : undefined,
    onInput: ({ currentTarget: { value }, nativeEvent }: { currentTarget: Input; nativeEvent: Event }) => {
      const { isComposing } = nativeEvent as InputEvent
      setInteracted(!isCheckedOnSubmit)
      setComposing(isComposing)
      // apply the mask here too: if the browser has filled in the text, it isn't masked yet
      onChange(mask && !isComposing ? maskitoTransform(value, mask) : value)
    },
    onInvalid: (event: { currentTarget: Input; preventDefault: () => void }) => {
      setInteracted(true)
      focusIfFirstInvalid(event)
    },
  }

  const showPasswordButton = isPassword && (
    <IconButton label={isHidden ? 'Mostrar senha' : 'Ocultar senha'} onClick={() => setHidden(!isHidden)}>
      {isHidden ? <Eye size={22} /> : <EyeOff size={22} />}
    </IconButton>
  )

  return (
    <FieldFrame
      id={id}
      label={label}
      isLabelUp={!!text || !!hint}
      message={message || null}
      counter={rest.maxLength ? `${text.length}/${rest.maxLength}` : undefined}
      disabled={rest.disabled}
      suffix={showPasswordButton || suffix}
    >
      {maxLines > 1 ? (
        <textarea {...fieldProps} rows={maxLines} />
      ) : (
        <input
          {...fieldProps}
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

/** Moves the focus to the next field. The browser doesn't do so: it only labels the keyboard's Enter key "next". */
function focusNextField(event: KeyboardEvent<HTMLInputElement>) {
  const field = event.currentTarget
  const nextField = findNextField(field)
  if (!nextField) return
  event.preventDefault() // otherwise the Enter key would send the form
  // a disabled field can't get the focus, so only close the keyboard
  if (nextField.disabled) field.blur()
  else nextField.focus()
}

function findNextField(field: HTMLInputElement) {
  const allFields = [...(field.form?.elements ?? [])] as (Input | HTMLSelectElement)[]
  const laterFields = allFields.slice(allFields.indexOf(field) + 1)
  return laterFields.find(other => {
    const isSelect = other.matches('select')
    if (isSelect) return true // even a disabled one, because its options are only loading
    const isTextField = other.matches('[type="text"], [type="password"], textarea')
    return isTextField && !other.matches(':disabled')
  })
}
